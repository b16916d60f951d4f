/// <summary>The outline of a card in hand.</summary>
public enum OutlineType
{
    White,
    Green,
    Fire,
}

/// <summary>How the events of a match are shown. Their pictures and sounds are declared with the board's screen.</summary>
public sealed class EventConfig : Asset
{
    public EventTimeConfigGroup? timings { get; init; }

    /// <summary>The turn timer is shown for this many final seconds.</summary>
    public int visualTimerFrom { get; init; } = 15;

    public float drawCardAnimScale { get; init; } = 1;

    public OutlineType playableHighlight { get; init; } = OutlineType.Green;

    public OutlineType optimalHighlight { get; init; } = OutlineType.Fire;

    public Color damageColour { get; init; }

    public Color healColour { get; init; }

    public Color damageModifyColour { get; init; }

    /// <summary>Damage above this triggers haptic feedback, if the device has it.</summary>
    public int hapticsDamageThreshold { get; init; } = 10;

    /// <summary>Damage above this shakes the screen. The shake is strongest from the maximum threshold on.</summary>
    public int minDamageShakeThreshold { get; init; } = 3;

    public int maxDamageShakeThreshold { get; init; } = 12;

    public float cameraShakeDuration { get; init; } = 1;

    /// <summary>The event configuration from the content folder, or null if there is none.</summary>
    public static EventConfig? Instance => World.Current.Resources.Get<EventConfig>();

    /// <summary>Loads the configuration on a worker thread, so that the first event does not stall a frame.</summary>
    public static Task PreLoad() => World.Current.Compute(static () => Instance);
}
