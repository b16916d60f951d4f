public static class ClientUIHelpers
{
    /// <summary>A routine that moves an object straight to a target while it shrinks to nothing. The object is not destroyed.</summary>
    /// <param name="flySpeed">In world units per second.</param>
    public static IEnumerator<Wait?> FlyToTarget(SceneObject source, SceneObject target, float delay, float flySpeed, Action? doneAction)
    {
        yield return Wait.Seconds(delay);
        var flight = new Flight
        {
            Speed = flySpeed,
            Ease = Ease.Linear,
            EndScale = 0,
        };
        using var steps = flight.Fly(source, target.HasRect ? target.Rect.Center : target.Placement.Position);
        while (steps.MoveNext())
            yield return steps.Current;
        doneAction?.Invoke();
    }
}
