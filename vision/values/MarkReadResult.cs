namespace Tarvel;

/// <summary>A read of a target's dots. The behaviours reuse one buffer, so a handler copies what it wants to keep.</summary>
public sealed class MarkReadResult
{
    public const int MarkArraySize = 64;

    /// <summary>The width and the height of <see cref="MarkDebugImage"/>.</summary>
    public const int DebugImageSize = 48;

    /// <summary>Bit i is set when dot i was found. Zero until the engine is sure of all dots.</summary>
    public ulong MarkBits;

    /// <summary>What probably hides the dots. It means nothing once they have been read.</summary>
    public MarkObstacle Obstacle;

    /// <summary>The quality of the worst dot, from 0 to 1.</summary>
    public float MarkReadQuality;

    /// <summary>For each dot, from 0 (hidden or in doubt) to 1.</summary>
    public readonly float[] MarkReadQualities = new float[MarkArraySize];

    /// <summary>Where each dot was looked for, in frame pixels.</summary>
    public readonly Vector2[] FoundMarkPoints = new Vector2[MarkArraySize];

    /// <summary>What the engine saw around each dot, as eight rows of eight tiles.</summary>
    public readonly Color32[] MarkDebugImage = new Color32[DebugImageSize * DebugImageSize];

    public void Clear()
    {
        MarkBits = 0;
        Obstacle = MarkObstacle.None;
        MarkReadQuality = 0;
        Array.Clear(MarkReadQualities);
        Array.Clear(FoundMarkPoints);
        Array.Clear(MarkDebugImage);
    }

    public void CopyTo(MarkReadResult other)
    {
        other.MarkBits = MarkBits;
        other.Obstacle = Obstacle;
        other.MarkReadQuality = MarkReadQuality;
        MarkReadQualities.CopyTo(other.MarkReadQualities, 0);
        FoundMarkPoints.CopyTo(other.FoundMarkPoints, 0);
        MarkDebugImage.CopyTo(other.MarkDebugImage, 0);
    }
}
