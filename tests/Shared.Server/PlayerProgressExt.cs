using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.Lobby;

/// <summary>Advances a test's player through missions without playing matches.</summary>
public static class PlayerProgressExt
{
    /// <summary>Configures a server whose players have no missions or achievements, for tests that account for every coin.</summary>
    public static void OmitGoals(World world) =>
        world.Get<PlayerEntity>().OmittedComponents = [
            typeof(MissionComponentServer),
            typeof(OnboardingControllerServer),
            typeof(AchievementComponentServer),
        ];

    /// <summary>Creates the record of a finished match. Call it inside a world.</summary>
    /// <param name="type"><see cref="MatchmakingType.None"/> is a practice match.</param>
    public static MatchLeaveData CreateMatchRecord(MatchmakingType type, bool hasWon = true, string aiDeckId = "Mountain")
    {
        var aiDeck = CardsAsset.Instance.First(deck => deck.Id == aiDeckId);
        var aiData = JObject.FromObject(LobbyPlayerExt.CreateLobbyPlayerMetaDataForAI(aiDeck));
        return new MatchLeaveData
        {
            lobbyVisibility = LobbyVisibility.AI,
            matchmakingType = type,
            hasMatchFinished = true,
            wasPlayerWinner = hasWon,
            players = [LobbyPlayer.CreateLobbyPlayer(ProfileId.InvalidId, displayName: null, aiData)],
        };
    }

    /// <summary>Counts a finished match against an AI towards the player's missions, and steps until the client knows.</summary>
    public static void CountMatch(this TestGameClient player, MatchmakingType type, bool hasWon = true, string aiDeckId = "Mountain")
    {
        player.DoOnServer<MissionComponentServer>(missions => missions.UpdateMissionProgress(CreateMatchRecord(type, hasWon, aiDeckId)));
        player.Cluster.Step(frames: 2);
    }

    /// <summary>Completes the tutorials, and then the onboarding missions up to a progress. The player gets their rewards.</summary>
    public static void SkipOnboarding(this TestGameClient player, int progress = OnboardingConfig.FinalProgress)
    {
        player.DoOnServer<MissionComponentServer>(missions => missions.SkipOnboarding(progress));
        player.Cluster.Step(frames: 2);
    }

    /// <summary>The same for a player's server half. Call it inside the server's world.</summary>
    public static void SkipOnboarding(this MissionComponentServer missions, int progress = OnboardingConfig.FinalProgress)
    {
        var config = OnboardingConfig.Instance;
        foreach (var missionType in config.onboardingMissions.Take(progress).Prepend(config.entryPointMission))
        {
            missions.UpdateMissionProgress(mission =>
            {
                if (mission.missionType == missionType)
                    mission.progressCount = missionType.targetAmount;
                return mission.missionType == missionType;
            });
        }
    }
}
