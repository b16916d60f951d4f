/// <summary>Mirrors the player's achievements. Its server half is <see cref="AchievementComponentServer"/>.</summary>
[NetworkSyncId("Achievements")]
public sealed class AchievementComponentClient : NetworkBehaviour
{
    private readonly AchievementSyncArray achievements = new(isServer: false);

    /// <summary>Raised once when one or more stages of an achievement are completed. Not raised at login.</summary>
    public event Action<Achievement>? OnCompleted;

    /// <summary>Raised when any progress has changed.</summary>
    public event Action OnModified
    {
        add => achievements.OnModified += value;
        remove => achievements.OnModified -= value;
    }

    /// <summary>One for each definition. Those that had progress at login come first.</summary>
    public IReadOnlyList<Achievement> Achievements => achievements;

    public int TotalAchievementPoints() => achievements.Sum(static achievement => achievement.CurrentPoints());

    protected override void OnCreated() => achievements.OnElementReplaced += (_, _, achievement) => Logger.Raise(OnCompleted, achievement);
}
