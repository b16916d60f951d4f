/// <summary>Animates a value from 0 to 1 through a callback.</summary>
public static class Tween
{
    /// <summary>
    /// Shows 0 at once and 1 when the time is over. It ends one frame later: what follows then begins when the player has
    /// seen the end.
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
