using Tarvel.Infrastructure;

/// <summary>What a match has earned a player. The client shows it when the player has left the match.</summary>
public sealed class MatchEndDigest : NetworkSerialisable
{
    public LobbyId? lobbyId;
    public MatchmakingType matchmakingType;
    public bool wasWinner;

    /// <summary>Null if the deck was deleted or made unplayable during the match.</summary>
    public CardAsset? heroPlayed;

    /// <summary>The player's total level before this match's experience.</summary>
    public int userLevel;

    public List<OrderXPChange> orderXPChanges = [];
    public uint numberOfCardsLevelledUp;
    public List<ActiveMission> missions = [];

    /// <summary>The tutorial that the player has won, if any.</summary>
    public TutorialMatch tutorialMatch;

    public List<FormingLobbyPlayer> playersInMatch = [];
    public bool allowRematch;
    public bool awardedVictoryGold;

    /// <summary>Null unless the match was ranked.</summary>
    public RankedMatchmakingData? rankedDataBeforeMatch;

    /// <summary>Null unless the match was ranked.</summary>
    public RankedMatchmakingData? rankedDataAfterMatch;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((NetworkSerialisable?)lobbyId);
        writer.WriteEnum(matchmakingType);
        writer.Write(wasWinner);
        writer.Write((IDataAsset?)heroPlayed);
        writer.Write(userLevel);
        writer.Write<OrderXPChange>(orderXPChanges, NetworkTypeNameHandling.Auto);
        writer.Write(numberOfCardsLevelledUp);
        writer.Write<ActiveMission>(missions, NetworkTypeNameHandling.Auto);
        writer.WriteEnum(tutorialMatch);
        writer.Write<FormingLobbyPlayer>(playersInMatch, NetworkTypeNameHandling.Auto);
        writer.Write(allowRematch);
        writer.Write(awardedVictoryGold);
        if (matchmakingType != MatchmakingType.Ranked)
            return;
        writer.Write(rankedDataBeforeMatch);
        writer.Write(rankedDataAfterMatch);
    }

    public void Deserialise(NetworkReader reader)
    {
        lobbyId = reader.ReadNetworkSerialisable<LobbyId>();
        matchmakingType = reader.ReadEnum<MatchmakingType>();
        wasWinner = reader.ReadBoolean();
        heroPlayed = reader.ReadScriptableObject<CardAsset>();
        userLevel = reader.ReadInt32();
        orderXPChanges = reader.ReadList<OrderXPChange>();
        numberOfCardsLevelledUp = reader.ReadUInt32();
        missions = reader.ReadList<ActiveMission>();
        tutorialMatch = reader.ReadEnum<TutorialMatch>();
        playersInMatch = reader.ReadList<FormingLobbyPlayer>();
        allowRematch = reader.ReadBoolean();
        awardedVictoryGold = reader.ReadBoolean();
        if (matchmakingType != MatchmakingType.Ranked)
            return;
        rankedDataBeforeMatch = reader.ReadNetworkSerialisable<RankedMatchmakingData>();
        rankedDataAfterMatch = reader.ReadNetworkSerialisable<RankedMatchmakingData>();
    }

    public sealed class OrderXPChange : NetworkSerialisable
    {
        public Order order;
        public XPLevelDelta xpChange = new();

        public void Serialise(NetworkWriter writer)
        {
            writer.WriteEnum(order);
            writer.Write(xpChange);
        }

        public void Deserialise(NetworkReader reader)
        {
            order = reader.ReadEnum<Order>();
            xpChange = reader.ReadNetworkSerialisable<XPLevelDelta>()!;
        }
    }
}
