using System.Globalization;
using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.LobbyFilter;

namespace Tarvel.Infrastructure;

/// <summary>Evaluates a list of filters. A lobby is selected if it passes all of them; the "near" filters also set the order.</summary>
public sealed class LobbySearch
{
    private const int DefaultResultCount = 100;
    private const int SmallResultCount = 10;

    private readonly LobbyFilter[] filters;
    private readonly ProfileId filterPlayer;
    private readonly int minFreeSlots;

    public LobbySearch(IEnumerable<LobbyFilter> filters)
    {
        this.filters = [.. filters];
        filterPlayer = (ProfileId?)FindValue(LobbyFilterType.Player) ?? ProfileId.InvalidId;
        minFreeSlots = (int?)FindValue(LobbyFilterType.SlotsAvailable) ?? int.MinValue;
    }

    /// <summary>Selects as a lobby service must: by every filter, and the nearest lobbies of all.</summary>
    public IEnumerable<Lobby> SelectStrictly(IEnumerable<Lobby> lobbies)
    {
        var count = (int?)FindValue(LobbyFilterType.ResultCountFilter) ?? DefaultResultCount;
        return Sort(lobbies.Where(lobby => PassesAll(lobby, isStrict: true))).Take(count);
    }

    /// <summary>Selects as the mock does: it ignores bounds, visibility and "not player", and sorts only the first lobbies that pass.</summary>
    public IEnumerable<Lobby> SelectLoosely(IEnumerable<Lobby> lobbies)
    {
        var count = (int?)FindValue(LobbyFilterType.ResultCountFilter) is null or SmallResultCount ? DefaultResultCount : SmallResultCount;
        return Sort(lobbies.Where(lobby => PassesAll(lobby, isStrict: false)).Take(count));
    }

    private object? FindValue(LobbyFilterType type) => Array.Find(filters, filter => filter.FilterType == type)?.FilterValue1;

    private bool PassesAll(Lobby lobby, bool isStrict)
    {
        // Most lobbies of a busy server are full, so that test is the one that must be cheap.
        if (lobby.FreeSlots < minFreeSlots)
            return false;
        foreach (var filter in filters)
        {
            if (!Passes(lobby, filter, isStrict))
                return false;
        }
        return true;
    }

    private bool Passes(Lobby lobby, LobbyFilter filter, bool isStrict)
    {
        var key = filter.FilterKey!;
        var value = filter.FilterValue1!;
        return filter.FilterType switch
        {
            LobbyFilterType.SlotsAvailable => lobby.FreeSlots >= (int)value,
            LobbyFilterType.MetaDataExists => lobby.HasMetaData(key),
            LobbyFilterType.MetaDataBoolExact => lobby.GetMetaDataValue<bool>(key) == (bool)value,
            LobbyFilterType.MetaDataNumericExact => lobby.GetMetaDataValue<int>(key) == (int)value,
            LobbyFilterType.MetaDataString => lobby.GetMetaDataValue<string>(key) == (string?)value,
            LobbyFilterType.Player => lobby.GetLobbyPlayer(filterPlayer) is not null,
            LobbyFilterType.PlayerMetaDataExists => isStrict ? AnyPlayerHas(lobby, key) : lobby.HasMetaData(key),
            LobbyFilterType.PlayerMetaDataBoolExact => lobby.GetPlayerMetaDataValue<bool>(filterPlayer, key) == (bool)value,
            LobbyFilterType.PlayerMetaDataNumericExact => lobby.GetPlayerMetaDataValue<int>(filterPlayer, key) == (int)value,
            LobbyFilterType.PlayerMetaDataString => lobby.GetPlayerMetaDataValue<string>(filterPlayer, key) == (string?)value,
            LobbyFilterType.PlayerMetaDataNumericAverageNear => GetDistance(lobby, filter) <= (float)filter.FilterValue2!,
            _ => !isStrict || PassesStrictFilter(lobby, filter),
        };
    }

    private static bool PassesStrictFilter(Lobby lobby, LobbyFilter filter)
    {
        var key = filter.FilterKey!;
        return filter.FilterType switch
        {
            LobbyFilterType.MetaDataNumericMin => GetNumber(lobby, key) >= Bound(),
            LobbyFilterType.MetaDataNumericMax => GetNumber(lobby, key) <= Bound(),
            LobbyFilterType.PlayerMetaDataNumericAggregateMin => GetPlayerNumbers(lobby, key).Sum() >= Bound(),
            LobbyFilterType.PlayerMetaDataNumericAggregateMax => GetPlayerNumbers(lobby, key).Sum() <= Bound(),
            LobbyFilterType.PlayerMetaDataNumericAverageMin => GetPlayerNumbers(lobby, key).Average() >= Bound(),
            LobbyFilterType.PlayerMetaDataNumericAverageMax => GetPlayerNumbers(lobby, key).Average() <= Bound(),
            LobbyFilterType.NotPlayer => lobby.GetLobbyPlayer((ProfileId)filter.FilterValue1!) is null,
            LobbyFilterType.LobbyVisibility => lobby.Visibility == (Lobby.LobbyVisibility)filter.FilterValue1!,
            _ => true,
        };

        double Bound() => Convert.ToDouble(filter.FilterValue1, CultureInfo.InvariantCulture);
    }

    private IEnumerable<Lobby> Sort(IEnumerable<Lobby> lobbies)
    {
        IOrderedEnumerable<Lobby>? sorted = null;
        foreach (var filter in filters.Where(IsNearFilter))
        {
            double? Distance(Lobby lobby) => GetDistance(lobby, filter);
            sorted = sorted is null ? lobbies.OrderBy(Distance) : sorted.ThenBy(Distance);
        }
        return sorted ?? lobbies;
    }

    private static bool IsNearFilter(LobbyFilter filter) =>
        filter.FilterType
            is LobbyFilterType.MetaDataNumericNear
                or LobbyFilterType.PlayerMetaDataNumericAggregateNear
                or LobbyFilterType.PlayerMetaDataNumericAverageNear;

    /// <summary>Returns null for an average that no player contributes to.</summary>
    private static double? GetDistance(Lobby lobby, LobbyFilter filter)
    {
        var key = filter.FilterKey!;
        var target = filter.FilterValue1!;
        var difference = filter.FilterType switch
        {
            LobbyFilterType.MetaDataNumericNear => GetNumber(lobby, key) - (int)target ?? int.MaxValue,
            LobbyFilterType.PlayerMetaDataNumericAggregateNear => GetPlayerNumbers(lobby, key).Sum() - (int)target,
            _ => GetPlayerNumbers(lobby, key).Average() - (float)target,
        };
        return difference < 0 ? -difference : difference;
    }

    private static bool AnyPlayerHas(Lobby lobby, string key) => lobby.PlayersInLobby.Any(player => player.HasMetaData(key));

    private static IEnumerable<double?> GetPlayerNumbers(Lobby lobby, string key) =>
        lobby.PlayersInLobby.Select(player => GetNumber(player, key));

    private static double? GetNumber(MetaDataOwner owner, string key) =>
        owner.MetaData[key] is { Type: JTokenType.Integer or JTokenType.Float } number ? (double)number : null;
}
