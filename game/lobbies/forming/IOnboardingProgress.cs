/// <summary>What lobbies need of the player's onboarding. Without such a component, onboarding counts as complete.</summary>
public interface IOnboardingProgress
{
    bool IsOnboardingComplete { get; }

    /// <summary>Returns <see cref="TutorialMatch.None"/> if no tutorial is due.</summary>
    TutorialMatch GetNextTutorialMatch();
}
