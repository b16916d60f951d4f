/*
 * Checks that each mission is well described, reachable and possible to complete, and that the
 * onboarding missions form one unbroken chain. Run passes every mission to CheckMission, which
 * asks IsAwarded whether a player can ever get it, and then checks the onboarding configuration as
 * a whole. The methods keep no state and read the mission, card and onboarding singletons.
 */
using Tarvel.Infrastructure;

/// <summary>Finds missions that could never be completed, and mistakes in the onboarding chain.</summary>
internal static class MissionCheck
{
    public static IEnumerable<string> Run() =>
        [
            .. MissionDatabase.Instance.SelectMany(static mission =>
                CheckMission(mission).Select(reason => $"MissionDatabase.json: {mission}: {reason}")
            ),
            .. CheckOnboarding(OnboardingConfig.Instance).Select(static reason => $"OnboardingConfig.json: {reason}"),
        ];

    private static IEnumerable<string> CheckMission(MissionType mission)
    {
        var database = MissionDatabase.Instance;
        // The earliest entry with this id or name wins, so only later duplicates are reported.
        if (database.First(other => other.id == mission.id || other.Name == mission.Name) != mission)
            yield return "an earlier mission has its id or its name";
        if (mission.title.Length == 0 || mission.description.Length == 0)
            yield return "it needs a title and a description";
        if (mission.artCardId is not { } artCardId || CardsAsset.FindCard(artCardId) is null)
            yield return "artCardId must be the id of a card, whose art it shows";
        if (mission.targetAmount < 1)
            yield return "targetAmount must be at least 1";
        // A description without digits passes. Otherwise one of its words, split at spaces and
        // full stops, must be the target: "Win 3 matches." passes with a target of 3 and is
        // reported with 5.
        if (mission.description.Any(char.IsDigit) && !mission.description.Split(' ', '.').Contains($"{mission.targetAmount}"))
            yield return $"its description says another number than its targetAmount, {mission.targetAmount}";
        if (!IsAwarded(mission))
            yield return "nobody gets it: it needs a dailyWeight, a weeklyWeight, or a place in the chain of another mission";
        // A positive weight brings a mission back repeatedly, so an unlock would be worthless from
        // the second time on.
        if (mission.dailyWeight + mission.weeklyWeight > 0 && mission.rewards.Any(static reward => reward is { rewardType: UnlockAsset }))
            yield return "it comes again and again, but pays something that a player owns only once";
        foreach (var problem in mission.FindProblems().Concat(mission.rewards.FindProblems()))
            yield return problem;
    }

    /// <summary>
    /// A mission reaches players by a daily or weekly draw, as the start of the onboarding, or as
    /// the successor of another mission. One of these is enough.
    /// </summary>
    private static bool IsAwarded(MissionType mission) =>
        mission.dailyWeight > 0
        || mission.weeklyWeight > 0
        || mission == OnboardingConfig.Instance.entryPointMission
        || MissionDatabase.Instance.Any(other => other.chainedMissions.Contains(mission));

    private static IEnumerable<string> CheckOnboarding(OnboardingConfig config)
    {
        if (config.onboardingMissions.Length != OnboardingConfig.FinalProgress)
            yield return $"onboardingMissions: there must be {OnboardingConfig.FinalProgress}";
        // The highest enum value serves as the count, which holds as long as the tutorials are
        // numbered from 1 without gaps.
        if (config.entryPointMission.targetAmount != (int)Enum.GetValues<TutorialMatch>().Max())
            yield return "entryPointMission: its targetAmount must be the number of tutorials";

        // The walk starts at the entry point, so the first onboarding mission must be chained to
        // it, the second to the first, and so on.
        var previous = config.entryPointMission;
        foreach (var mission in config.onboardingMissions)
        {
            if (!previous.chainedMissions.Contains(mission))
                yield return $"{mission}: it is not in the chain of {previous}";
            // Advances even after a broken link, so one gap is reported once and does not affect
            // the links after it.
            previous = mission;
        }
        // After the loop this is the last onboarding mission, or the entry point if the list is
        // empty.
        if (config.unlockDailyMissionsMission != previous)
            yield return "unlockDailyMissionsMission: it must be the last one, because a full daily list drops a chained mission";
    }
}
