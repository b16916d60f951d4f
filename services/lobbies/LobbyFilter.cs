using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One condition of a search for lobbies. <see cref="LobbySearch"/> defines what each type selects.</summary>
public sealed class LobbyFilter
{
    private LobbyFilter() { }

    /// <summary>The numbers are sent to the lobby service.</summary>
    public enum LobbyFilterType
    {
        ResultCountFilter,
        SlotsAvailable,
        MetaDataExists,
        MetaDataBoolExact,
        MetaDataNumericExact,
        MetaDataNumericMin,
        MetaDataNumericMax,
        MetaDataNumericNear,
        MetaDataString,

        /// <summary>Also names the player whose data the exact player filters read.</summary>
        Player,
        PlayerMetaDataExists,
        PlayerMetaDataBoolExact,
        PlayerMetaDataNumericExact,
        PlayerMetaDataString,
        PlayerMetaDataNumericAggregateNear,
        PlayerMetaDataNumericAggregateMin,
        PlayerMetaDataNumericAggregateMax,

        /// <summary>Takes a target and the greatest distance from it, both as floats.</summary>
        PlayerMetaDataNumericAverageNear,
        PlayerMetaDataNumericAverageMin,
        PlayerMetaDataNumericAverageMax,
        NotPlayer,
        LobbyVisibility,
    }

    public LobbyFilterType FilterType { get; private init; }

    public string? FilterKey { get; private init; }

    public object? FilterValue1 { get; private init; }

    public object? FilterValue2 { get; private init; }

    public static LobbyFilter CreateFilter(LobbyFilterType filterType, object? filterValue1) =>
        CreateFilter(filterType, filterKey: null, filterValue1);

    public static LobbyFilter CreateFilter(
        LobbyFilterType filterType,
        string? filterKey,
        object? filterValue1,
        object? filterValue2 = null
    ) =>
        new()
        {
            FilterType = filterType,
            FilterKey = filterKey,
            FilterValue1 = filterValue1,
            FilterValue2 = filterValue2,
        };

    public static IEnumerable<LobbyFilter> CreateFilters(params LobbyFilter[] filters) => filters;

    /// <summary>Reads a filter, and gives its values the types that its kind of filter takes.</summary>
    public static LobbyFilter FromJObject(JObject json)
    {
        var filterType = (LobbyFilterType)json.GetValueOrDefault<int>("type");
        var valueType = GetValueType(filterType);
        return CreateFilter(filterType, (string?)json["key"], Read("val1"), Read("val2"));

        object? Read(string name) => json[name] is { Type: not JTokenType.Null } value ? value.ToObject(valueType) : null;
    }

    public JObject ToJObject() =>
        new()
        {
            ["type"] = (int)FilterType,
            ["key"] = MetaDataOwner.ToToken(FilterKey),
            ["val1"] = MetaDataOwner.ToToken(FilterValue1),
            ["val2"] = MetaDataOwner.ToToken(FilterValue2),
        };

    private static Type GetValueType(LobbyFilterType filterType) =>
        filterType switch
        {
            LobbyFilterType.ResultCountFilter
            or LobbyFilterType.SlotsAvailable
            or LobbyFilterType.MetaDataNumericExact
            or LobbyFilterType.MetaDataNumericNear
            or LobbyFilterType.PlayerMetaDataNumericExact
            or LobbyFilterType.PlayerMetaDataNumericAggregateNear => typeof(int),
            LobbyFilterType.MetaDataBoolExact or LobbyFilterType.PlayerMetaDataBoolExact => typeof(bool),
            LobbyFilterType.MetaDataString or LobbyFilterType.PlayerMetaDataString => typeof(string),
            LobbyFilterType.Player or LobbyFilterType.NotPlayer => typeof(ProfileId),
            LobbyFilterType.PlayerMetaDataNumericAverageNear => typeof(float),
            LobbyFilterType.LobbyVisibility => typeof(Lobby.LobbyVisibility),
            _ => typeof(double),
        };
}
