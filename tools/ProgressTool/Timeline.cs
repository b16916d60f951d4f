/// <summary>Prints what a player does, and under it all that has changed in their client since the last line.</summary>
internal sealed class Timeline(TestGameClient client)
{
    private List<string> missions = [];
    private HashSet<string> facts = [];
    private Dictionary<CurrencyAsset, int> credit = [];

    public void Print(string action)
    {
        client.Cluster.Step(frames: 5);
        Console.WriteLine($"{client.Cluster.UtcNow:ddd dd MMM HH:mm}  Ada {action}");
        foreach (var change in client.Get(ListChanges))
            Console.WriteLine($"{"", 20}{change}");
    }

    private static string Describe(ActiveMission mission, string listName) =>
        $"{listName} mission \"{mission.missionType.title}\": {mission.missionType.description}";

    private List<string> ListChanges()
    {
        var inventory = client.Half<InventoryClient>();
        var newMissions = ListMissions().ToList();
        var newFacts = ListFacts().ToHashSet();
        var newCredit = PayoutCatalog
            .Instance.GetAssetsOfType<CurrencyAsset>()
            .ToDictionary(static currency => currency, inventory.GetCredit);
        var payments = newCredit
            .Select(pair => (pair.Key.frontFacingName, Amount: pair.Value - credit.GetValueOrDefault(pair.Key)))
            .Where(static payment => payment.Amount != 0);

        List<string> changes =
        [
            .. missions.Except(newMissions).Select(static mission => $"completed {mission}"),
            .. payments.Select(static payment => $"{payment.Amount:+0;-0} {payment.frontFacingName}"),
            .. newFacts.Except(facts),
            .. newMissions.Except(missions).Select(static mission => $"new {mission}"),
        ];
        missions = newMissions;
        facts = newFacts;
        credit = newCredit;
        return changes;
    }

    private IEnumerable<string> ListMissions()
    {
        var lists = client.Half<MissionComponentClient>();
        foreach (var mission in lists.ActiveHiddenMissions)
            yield return Describe(mission, "hidden");
        foreach (var mission in lists.ActiveDailyMissions)
            yield return Describe(mission, "daily");
        if (lists.ActiveWeeklyMission is { } weeklyMission)
            yield return Describe(weeklyMission, "weekly");
    }

    private IEnumerable<string> ListFacts()
    {
        yield return $"onboarding progress {client.Half<OnboardingControllerClient>().OnboardingProgress}";
        if (client.Half<MissionComponentClient>().AreDailyMissionsUnlocked)
            yield return "daily missions are unlocked";
        foreach (var unlock in PayoutCatalog.Instance.GetAssetsOfType<UnlockAsset>().Where(client.Half<InventoryClient>().IsUnlocked))
            yield return $"unlocked {unlock.PayoutId}";
        foreach (var marker in client.Half<NewItemTrackerClient>().GetNewItems("onboarding/"))
            yield return $"reveal {marker}";
        foreach (
            var achievement in client
                .Half<AchievementComponentClient>()
                .Achievements.Where(static achievement => achievement.IsStageComplete(0))
        )
            yield return $"achievement \"{achievement.StageTitle(achievement.LastCompletedStage)}\"";
        if (client.Half<MatchmakingProfileClient>().RankedMatchmakingData is { } ladder)
            yield return $"ladder: {ladder.State}, {ladder.RankedPoints} points";
    }
}
