namespace Engine.UI;

/// <summary>
/// Amplifies a stereo stream, and turns it down smoothly ahead of each peak that would pass <see cref="Ceiling"/>.
/// To see the peaks coming, it delays the stream by <see cref="DelayFrames"/>.
/// </summary>
public sealed class Limiter(float gainDecibels)
{
    /// <summary>-1 dBFS, which leaves room for the device's own resampling.</summary>
    public const float Ceiling = 0.89f;

    /// <summary>3 milliseconds.</summary>
    public const int DelayFrames = Mixer.SampleRate * 3 / 1000;

    private const float ReleaseSeconds = 0.4f;
    private const float ReleasePerFrame = 1 / (ReleaseSeconds * Mixer.SampleRate);

    private readonly float gain = MathF.Pow(10, gainDecibels / 20);
    private readonly (float Left, float Right)[] delayed = new (float, float)[DelayFrames];
    private int position;

    /// <summary>The factor that is applied now. It is 1 while nothing is too loud.</summary>
    private float level = 1;
    private float targetLevel = 1;
    private float attackPerFrame;
    private int holdFrames;

    /// <summary>Replaces interleaved stereo samples with the amplified ones.</summary>
    public void Process(Span<float> stereo)
    {
        for (var i = 0; i < stereo.Length; i += 2)
        {
            var left = stereo[i] * gain;
            var right = stereo[i + 1] * gain;
            var peak = Math.Max(Math.Abs(left), Math.Abs(right));
            if (peak > Ceiling)
                PrepareFor(allowedLevel: Ceiling / peak);
            MoveLevel();

            stereo[i] = delayed[position].Left * level;
            stereo[i + 1] = delayed[position].Right * level;
            delayed[position] = (left, right);
            position = (position + 1) % DelayFrames;
        }
    }

    /// <summary>Makes sure that the level is low enough when the frame that has just come in goes out.</summary>
    private void PrepareFor(float allowedLevel)
    {
        if (allowedLevel < targetLevel + (DelayFrames + 1) * ReleasePerFrame)
            holdFrames = DelayFrames + 1;
        if (allowedLevel >= targetLevel)
            return;
        targetLevel = allowedLevel;
        attackPerFrame = Math.Max(attackPerFrame, (level - targetLevel) / DelayFrames);
    }

    private void MoveLevel()
    {
        if (level > targetLevel)
        {
            level = Math.Max(targetLevel, level - attackPerFrame);
        }
        else if (holdFrames == 0)
        {
            attackPerFrame = 0;
            level = Math.Min(1, level + ReleasePerFrame);
            targetLevel = level;
        }
        holdFrames = Math.Max(0, holdFrames - 1);
    }
}
