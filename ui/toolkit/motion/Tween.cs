/// <summary>Animates a value from 0 to 1 through a callback.</summary>
public static class Tween
{
    /// <summary>
    /// Calls back with values from 0, at once, to 1. It ends one frame later, so that the final state is seen before whatever
    /// follows.
    /// </summary>
    public static IEnumerator<Wait?> Over(float seconds, Action<float> show)
    {
        var t = 0f;
        show(t);
        yield return null;
        while (t < 1)
        {
            t = seconds > 0 ? Math.Min(t + World.Current.Clock.Step / seconds, 1) : 1;
            show(t);
            yield return null;
        }
    }
}
