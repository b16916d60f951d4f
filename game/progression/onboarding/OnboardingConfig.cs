/// <summary>The missions that lead a new player through the game. Server and client read the same file.</summary>
public sealed class OnboardingConfig : Asset
{
    /// <summary>The progress from which onboarding is complete. The menus open in this many steps.</summary>
    public const int FinalProgress = 5;

    public static OnboardingConfig Instance => World.Current.Resources.GetRequired<OnboardingConfig>();

    /// <summary>The hidden mission that every new player gets. Its progress is the number of tutorials won.</summary>
    public required MissionType entryPointMission { get; init; }

    /// <summary>Completing the nth of them sets the player's progress to n.</summary>
    public required MissionType[] onboardingMissions { get; init; }

    /// <summary>The onboarding missions whose completion the main menu presents.</summary>
    public required MissionType[] onboardingCompletionMissions { get; init; }

    public required MissionType unlockDailyMissionsMission { get; init; }
}
