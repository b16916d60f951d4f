using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.Lobby;

/// <summary>The match filters and the payment that missions and achievements share.</summary>
public static class MissionExt
{
    public static bool PresentInLobby(this MissionOpponentType opponentType, LobbyVisibility visibility, MatchmakingType matchmakingType)
    {
        var choseAI = visibility == LobbyVisibility.AI && matchmakingType == MatchmakingType.None;
        return opponentType switch
        {
            MissionOpponentType.Any => true,
            MissionOpponentType.AI => choseAI,
            MissionOpponentType.Human => !choseAI,
            _ => false,
        };
    }

    public static bool PresentIn(this MissionOpponentType opponentType, MatchLeaveData match) =>
        opponentType.PresentInLobby(match.lobbyVisibility, match.matchmakingType ?? MatchmakingType.None);

    /// <summary>Lists the cards that the player played. Ids that the card set lacks are skipped.</summary>
    public static IEnumerable<(CardAsset Card, int Plays)> ListPlayedCards(this MatchLeaveData match)
    {
        foreach (var (cardId, plays) in match.cardsPlayed)
        {
            if (CardsAsset.FindCard(cardId) is { } card)
                yield return (card, plays);
        }
    }

    public static void Grant(this InventoryServer inventory, IEnumerable<MissionReward?> rewards)
    {
        foreach (var reward in rewards.OfType<MissionReward>())
            inventory.Grant(reward.rewardType, reward.rewardAmount);
    }

    /// <summary>For the content check.</summary>
    public static IEnumerable<string> FindProblems(this MissionOpponentType opponentType) =>
        Enum.IsDefined(opponentType) ? [] : ["opponentType is not set, so no match counts"];

    /// <summary>For the content check.</summary>
    public static IEnumerable<string> FindProblems(this IEnumerable<MissionReward?> rewards) =>
        rewards.All(static reward => reward is { rewardType: not null, rewardAmount: > 0 }) ? [] : ["a reward pays nothing"];
}
