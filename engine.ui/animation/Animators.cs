namespace Engine.UI;

/// <summary>Steps all enabled animators of a world. All of them apply their values before any raises its events.</summary>
internal sealed class Animators
{
    private readonly List<Animator> live = [];
    private readonly List<Animator> stepping = [];
    private bool hasJoined;

    public void Add(Animator animator)
    {
        live.Add(animator);
        if (hasJoined)
            return;
        hasJoined = true;
        animator.World.During(FramePhase.Animate, Step);
    }

    public void Remove(Animator animator) => live.Remove(animator);

    private void Step()
    {
        stepping.AddRange(live);
        foreach (var animator in stepping)
        {
            if (!animator.IsLive)
                continue;
            try
            {
                animator.Advance();
            }
            catch (Exception exception)
            {
                animator.World.Log.Exception(exception, animator);
            }
        }
        foreach (var animator in stepping)
            animator.RaiseDueEvents();
        stepping.Clear();
    }
}
