/// <summary>
/// Takes a new player through onboarding and past the ends of a day, a week and a season, and prints what their client sees.
/// </summary>
internal sealed class OnboardingJourney
{
    private const int MaxMatches = 40;

    private readonly TestCluster cluster;
    private readonly TestServer server;
    private readonly ScriptedPlayer player;
    private readonly Timeline timeline;

    public OnboardingJourney(TestCluster cluster)
    {
        this.cluster = cluster;
        server = cluster.StartServer();
        player = new ScriptedPlayer(cluster, server);
        timeline = new Timeline(player.Client);
    }

    private TestGameClient Client => player.Client;

    public void Run()
    {
        timeline.Print("logs in for the first time");
        PlayTutorials();
        PlayOnboardingMissions();

        Client.Give("premiumcurrency", 100);
        timeline.Print("is given Shards by this script, to see weekly missions");
        Client.Buy("vip", "premiumcurrency", price: 100);
        timeline.Print("buys VIP");
        foreach (var staysOnline in new[] { true, false })
        {
            Pass("a day", cluster.UtcNow.Date.AddDays(1), staysOnline);
            CompleteVisibleMissions();
            Pass("a week", GetNextWednesday(), staysOnline);
            RecordRankedWins(count: 10);
            var seasonEnd = server.Get(static () => RankedSeasons.Instance.GetCurrentSeason().SeasonEndUtcMillis);
            Pass("the season", DateTimeExt.FromTimestampMS(seasonEnd), staysOnline);
            RecordRankedWins(count: 1);
        }
    }

    private static string Describe(MatchEndDigest digest) => digest.wasWinner ? "wins" : "loses";

    private void PlayTutorials()
    {
        for (var attempt = 1; !player.Onboarding.CompletedTrainingGames(); attempt++)
        {
            if (attempt > MaxMatches)
                throw new InvalidOperationException("The tutorials cannot be won");
            var tutorial = Client.ServerHalf<OnboardingControllerServer>().GetNextTutorialMatch();
            timeline.Print($"{Describe(player.PlayTutorial(triesToWin: attempt != 2))} tutorial {(int)tutorial}");
        }
    }

    private void PlayOnboardingMissions()
    {
        for (var step = 1; player.Onboarding.OnboardingProgress < OnboardingConfig.FinalProgress; step++)
        {
            if (step > MaxMatches)
                throw new InvalidOperationException("Onboarding cannot be completed");
            var deck = player.Decks.First();
            var opponent = player.ListUnbeatenOrders().First();
            timeline.Print(
                player.Missions.ActiveDailyMissions.Single().missionType switch
                {
                    MissionOpenType =>
                        $"opens {string.Join(", ", player.OpenEverything().Select(static opened => opened.Payout.frontFacingName))}",
                    MissionMatchType { opponentType: MissionOpponentType.AI } =>
                        $"{Describe(player.PlayPractice(opponent, deck))} in practice against {opponent}",
                    _ => $"{Describe(player.PlayCasual(deck))} a casual match",
                }
            );
        }
    }

    private void CompleteVisibleMissions()
    {
        Client.DoOnServer<MissionComponentServer>(static missions =>
            missions.UpdateMissionProgress(static mission =>
            {
                if (!mission.missionType.isHidden)
                    mission.progressCount = mission.missionType.targetAmount;
                return mission.IsComplete;
            })
        );
        timeline.Print("has her missions completed by this script");
    }

    private DateTime GetNextWednesday() =>
        Enumerable
            .Range(1, 7)
            .Select(days => cluster.UtcNow.Date.AddDays(days))
            .First(static date => date.DayOfWeek == DayOfWeek.Wednesday);

    private void Pass(string period, DateTime endUtc, bool staysOnline)
    {
        if (!staysOnline)
            Client.LogOut();
        cluster.SkipTime(endUtc.AddMinutes(1) - cluster.UtcNow.UtcDateTime);
        if (!staysOnline)
            Client.LogIn();
        timeline.Print(staysOnline ? $"stays online while {period} ends" : $"returns after {period} has ended");
    }

    /// <summary>A player alone finds no ranked opponent. An online player's season ends with their next result.</summary>
    private void RecordRankedWins(int count)
    {
        for (var i = 0; i < count; i++)
            Client.DoOnServer<MatchmakingProfileServer>(static profile =>
                profile.AddRankedMatchmakingResult(win: true, profile.RankedMatchmakingData.RankedPoints)
            );
        timeline.Print($"has ranked wins recorded by this script: {count}");
    }
}
