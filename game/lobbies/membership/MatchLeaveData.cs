using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.Lobby;

/// <summary>One player's record of a match. The host writes it when they leave; their own server keeps it and pays by it.</summary>
public sealed class MatchLeaveData : JsonSerialisable
{
    public string? lobbyId { get; set; }

    /// <summary>The player's seat.</summary>
    public int matchSlotId { get; set; }

    /// <summary>True once the player has been given the results of the match, or if it has none.</summary>
    public bool endOfMatchProcessed { get; set; }

    public LobbyVisibility lobbyVisibility { get; set; }

    public TutorialMatch? tutorialMatch { get; set; }

    public MatchmakingType? matchmakingType { get; set; }

    /// <summary>The mean casual rating of all players, this one included.</summary>
    public float opponentMatchmakingRating { get; set; }

    public string? deckId { get; set; }

    /// <summary>Everyone who began the match, by seat.</summary>
    public List<LobbyPlayer> players { get; init; } = [];

    public int numActions { get; set; }

    /// <summary>How often each card was played, by card id.</summary>
    public Dictionary<int, int> cardsPlayed { get; init; } = [];

    public int damageDone { get; set; }

    public int healingDone { get; set; }

    public int numVictoryPoints { get; set; }

    /// <summary>False if the player left before the end.</summary>
    public bool hasMatchFinished { get; set; }

    public bool hasForfeited { get; set; }

    public bool wasPlayerWinner { get; set; }

    /// <summary>True if any player has declined a rematch.</summary>
    public bool rematchDeclined { get; set; }

    public HashSet<ProfileId> playersWantingRematch { get; } = [];

    public int finalHealth { get; set; }

    public int finalBuffsInPlay { get; set; }

    public int finalCardsInDiscard { get; set; }

    public int finalCardsInHand { get; set; }

    public int finalCardsInDeck { get; set; }

    /// <summary>True once another player's server has sent the <see cref="rematchLobby"/>. Neither property is saved.</summary>
    public bool hasRematchLobby { get; set; }

    public LobbyId? rematchLobby { get; set; }

    public bool IsTutorialMatch => tutorialMatch is not (null or TutorialMatch.None);

    /// <summary>True if the player chose to play an AI. An AI that a casual search found does not count.</summary>
    public bool IsPracticeMatch => lobbyVisibility == LobbyVisibility.AI && matchmakingType == MatchmakingType.None && !IsTutorialMatch;

    public void AddToBIMessage(BIMessage message, ProfileId profileId) =>
        message
            .Add("userId", profileId.entryId)
            .Add("lobbyId", lobbyId)
            .Add("opponentRating", opponentMatchmakingRating)
            .Add("deckId", deckId)
            .Add("numActions", numActions)
            .Add("hasMatchFinished", hasMatchFinished)
            .Add("wasPlayerWinner", wasPlayerWinner);

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("lobbyId", lobbyId);
        writer.AddProperty("matchSlotId", matchSlotId);
        writer.AddProperty("endOfMatchProcessed", endOfMatchProcessed);
        writer.AddProperty("lobbyVisibility", lobbyVisibility);
        if (tutorialMatch is not null)
            writer.AddProperty("tutorialMatch", tutorialMatch);
        if (matchmakingType is not null)
            writer.AddProperty("matchmakingType", matchmakingType);
        writer.AddProperty("opponentMatchmakingRating", opponentMatchmakingRating);
        writer.AddProperty("deckId", deckId);
        writer.AddProperty("players", players);
        writer.AddProperty("numActions", numActions);
        writer.AddProperty("playersWantingRematch", playersWantingRematch);
        writer.AddProperty("damageDone", damageDone);
        writer.AddProperty("healingDone", healingDone);
        writer.AddProperty("numVictoryPoints", numVictoryPoints);
        writer.AddProperty("hasMatchFinished", hasMatchFinished);
        writer.AddProperty("hasForfeited", hasForfeited);
        writer.AddProperty("wasPlayerWinner", wasPlayerWinner);
        writer.AddProperty("rematchDeclined", rematchDeclined);
        writer.AddPropertyDictionary("cardsPlayed", cardsPlayed, usePropertyNameAsKey: true);
        writer.AddProperty("finalHealth", finalHealth);
        writer.AddProperty("finalBuffsInPlay", finalBuffsInPlay);
        writer.AddProperty("finalCardsInDiscard", finalCardsInDiscard);
        writer.AddProperty("finalCardsInHand", finalCardsInHand);
        writer.AddProperty("finalCardsInDeck", finalCardsInDeck);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        lobbyId = reader.GetProperty<string?>("lobbyId");
        matchSlotId = reader.GetProperty<int>("matchSlotId");
        endOfMatchProcessed = reader.GetProperty<bool>("endOfMatchProcessed");

        // Older saves call the visibility "lobbyType".
        lobbyVisibility = reader.GetProperty<LobbyVisibility>(reader.HasProperty("lobbyType") ? "lobbyType" : "lobbyVisibility");
        if (reader.HasProperty("tutorialMatch"))
            tutorialMatch = reader.GetProperty<TutorialMatch>("tutorialMatch");
        if (reader.HasProperty("matchmakingType"))
            matchmakingType = reader.GetProperty<MatchmakingType>("matchmakingType");
        opponentMatchmakingRating = reader.GetProperty<float>("opponentMatchmakingRating");
        deckId = reader.GetProperty<string?>("deckId");
        reader.GetPropertyAsCollection("players", players);
        numActions = reader.GetProperty<int>("numActions");
        reader.GetPropertyAsCollection("playersWantingRematch", playersWantingRematch);
        damageDone = reader.GetProperty<int>("damageDone");
        healingDone = reader.GetProperty<int>("healingDone");
        numVictoryPoints = reader.GetProperty<int>("numVictoryPoints");
        hasMatchFinished = reader.GetProperty<bool>("hasMatchFinished");
        hasForfeited = reader.GetPropertyOrDefault<bool>("hasForfeited");
        wasPlayerWinner = reader.GetProperty<bool>("wasPlayerWinner");
        rematchDeclined = reader.GetProperty<bool>("rematchDeclined");
        reader.GetPropertyAsDictionary("cardsPlayed", cardsPlayed, usePropertyNameAsKey: true);
        finalHealth = reader.GetProperty<int>("finalHealth");
        finalBuffsInPlay = reader.GetProperty<int>("finalBuffsInPlay");
        finalCardsInDiscard = reader.GetProperty<int>("finalCardsInDiscard");
        finalCardsInHand = reader.GetProperty<int>("finalCardsInHand");
        finalCardsInDeck = reader.GetProperty<int>("finalCardsInDeck");
    }
}
