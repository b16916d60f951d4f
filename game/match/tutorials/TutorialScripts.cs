/// <summary>Leads the person of a tutorial match: it says what to do, and lets only that reach the match.</summary>
public abstract class TutorialPlayerBase : Component
{
    public virtual void BeginActionPhase(UIBaseBoard ui) { }

    public abstract void GetAction(UIBaseBoard ui, Action<Player.ActionType, int> reply);

    public virtual void EndActionPhase(UIBaseBoard ui, Action reply)
    {
        ui.EndActionPhase();
        reply();
    }
}

/// <summary>Plays the opponent of a tutorial match.</summary>
public abstract class TutorialAIBase : Component
{
    public abstract void GetAction(Action<Player.ActionType, int> reply);
}

/// <summary>The scripts of the tutorial matches by their numbers, the first being 1. A match without any is played like all others.</summary>
public sealed class TutorialScripts
{
    public Dictionary<int, Func<TutorialPlayerBase>> Players { get; } = [];

    public Dictionary<int, Func<TutorialAIBase>> AIs { get; } = [];

    /// <summary>Puts the script of a match on the object of the seat that it is for.</summary>
    internal static T? Attach<T>(Dictionary<int, Func<T>> scripts, int tutorialID, SceneObject seat)
        where T : Component => scripts.TryGetValue(tutorialID, out var make) ? seat.Add(make()) : null;
}
