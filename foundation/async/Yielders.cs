namespace Tarvel;

/// <summary>Waits that routines share. They hold nothing of a single wait, so one object serves all.</summary>
public static class Yielders
{
    private sealed class Shared
    {
        public readonly Dictionary<float, Wait> waitForSeconds = [];
        public Wait? waitForEndOfFrame = Wait.EndOfFrame;
    }

    private static Shared OfThisWorld => World.Current.Get<Shared>();

    /// <summary>May be replaced; none makes those who wait go on in the next frame, also where nothing is drawn.</summary>
    public static Wait? waitForEndOfFrame
    {
        get => OfThisWorld.waitForEndOfFrame;
        set => OfThisWorld.waitForEndOfFrame = value;
    }

    public static Wait waitForFixedUpdate => Wait.FixedStep;

    /// <summary>Seconds of game time.</summary>
    public static Wait WaitForSeconds(float seconds)
    {
        var waits = OfThisWorld.waitForSeconds;
        if (!waits.TryGetValue(seconds, out var wait))
            waits.Add(seconds, wait = Wait.Seconds(seconds));
        return wait;
    }
}
