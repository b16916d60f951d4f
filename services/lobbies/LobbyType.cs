namespace Tarvel.Infrastructure;

/// <summary>How the players of a lobby found each other.</summary>
public enum LobbyType
{
    /// <summary>A rematch, or a match against an AI that the player chose.</summary>
    Private,
    Challenge,
    Matchmade,
}

public static class LobbyTypeExt
{
    /// <summary>Returns whether the players choose their decks after the lobby has filled.</summary>
    public static bool HasDelayedDeckSelection(this LobbyType lobbyType) =>
        lobbyType switch
        {
            LobbyType.Private => false,
            LobbyType.Challenge or LobbyType.Matchmade => true,
            _ => throw new InvalidOperationException(),
        };
}
