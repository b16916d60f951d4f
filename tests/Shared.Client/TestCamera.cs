using Tarvel.Vision;

/// <summary>
/// The camera of a <see cref="TestShell"/>. Unless it is filming it gives only enough frames not to count as stalled, so that the
/// vision engine costs little time.
/// </summary>
public sealed class TestCamera : IFrameSource
{
    private const double IdleFrameIntervalSeconds = 7;

    private bool hasGivenFrame;

    public TableSource Table { get; } = new(new TableScene());

    public bool IsFilming { get; set; }

    public bool IsAvailable { get; set; } = true;

    /// <summary>It opens, but gives no frame.</summary>
    public bool IsStalled { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>The time of the latest frame, as <see cref="Table"/> was given it.</summary>
    public double FrameSeconds { get; private set; }

    public string Name => Table.Name;

    public float HorizontalFieldOfView => Table.HorizontalFieldOfView;

    public bool Open(PresetCaptureFormat format)
    {
        hasGivenFrame = false;
        IsOpen = Table.Open(format);
        return IsOpen;
    }

    public bool TryRead(double seconds, RgbaImage frame)
    {
        var isDue = IsFilming || !hasGivenFrame || seconds >= FrameSeconds + IdleFrameIntervalSeconds;
        if (IsStalled || !isDue)
            return false;
        hasGivenFrame = true;
        FrameSeconds = seconds;
        return Table.TryRead(seconds, frame);
    }

    public void Close() => IsOpen = false;
}
