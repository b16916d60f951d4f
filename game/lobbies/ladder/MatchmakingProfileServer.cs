using Tarvel.Infrastructure;

/// <summary>Owns a player's casual rating and ranked standing. Its client half is <see cref="MatchmakingProfileClient"/>.</summary>
[ProfileBlock("Matchmaking", 1)]
public sealed class MatchmakingProfileServer : NetworkBehaviour, ProfileContainer
{
    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    private bool seenRankedWelcomePopup;

    public CasualMatchmakingData CasualMatchmakingData { get; private set; } = new();

    public RankedMatchmakingData RankedMatchmakingData { get; private set; } = new();

    public CasualMatchmakingData.AIWinRateSegment CasualMatchmakingAiWinRateSegment => CasualMatchmakingData.WinRateSegment;

    public void AddCasualMatchmakingResult(CasualMatchmakingData.MatchFlags flags, IEnumerable<ProfileId> opponents, float opponentRating)
    {
        CasualMatchmakingData.AddResult(flags, opponents, opponentRating);
        sessionComponent.RequestSave();
    }

    public void AddRankedMatchmakingResult(bool win, int opponentRankedPoints)
    {
        RankedMatchmakingData.AddResult(win, opponentRankedPoints);
        sessionComponent.RequestSave();
        SendRankedData();
    }

    [NetworkRPC]
    public void SetSeenRankedWelcomePopup()
    {
        seenRankedWelcomePopup = true;
        SendRankedData();
    }

    public void ImportState(SimpleJsonReader? reader)
    {
        CasualMatchmakingData = new CasualMatchmakingData();
        RankedMatchmakingData = new RankedMatchmakingData();
        ReadOptional("casualMatchmaking", CasualMatchmakingData.ReadJson);
        ReadOptional("rankedMatchmaking", RankedMatchmakingData.ReadJson);
        seenRankedWelcomePopup = reader?.GetPropertyOrDefault<bool>("seenRankedWelcomePopup") ?? false;
        SendRankedData();

        void ReadOptional(string name, Action<SimpleJsonReader?> read)
        {
            if (reader is not null && reader.HasProperty(name))
                reader.GetPropertyObject(name, read);
            else
                read(null);
        }
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        writer.AddPropertyObject("casualMatchmaking", CasualMatchmakingData.WriteJson);
        writer.AddPropertyObject("rankedMatchmaking", RankedMatchmakingData.WriteJson);
        writer.AddProperty("seenRankedWelcomePopup", seenRankedWelcomePopup);
    }

    private void SendRankedData() => NetworkRPC("OnRankedDataUpdated", seenRankedWelcomePopup, RankedMatchmakingData);
}
