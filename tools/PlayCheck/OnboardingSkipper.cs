/// <summary>Opens ranked play to everybody who logs in to this server. A real player needs about an hour for that.</summary>
internal sealed class OnboardingSkipper : Component
{
    protected override void OnEnabled() => Run(SkipForNewPlayers());

    private IEnumerator<Wait?> SkipForNewPlayers()
    {
        while (true)
        {
            var newPlayers = World.FindAll<OnboardingControllerServer>().Where(static player => !player.IsOnboardingComplete).ToList();

            // Their components subscribe to each other when they start, which is in the next frame.
            yield return Wait.Seconds(0.5f);
            foreach (var player in newPlayers.Where(static player => player != null))
                player.Object.Get<MissionComponentServer>()!.SkipOnboarding();
        }
    }
}
