namespace Engine.UI;

/// <summary>
/// Mixes all playing sources into one stereo stream. Without a sound device the world's clock sets the pace. With one the device
/// does, because the two clocks drift apart and a long frame must not interrupt the music.
/// </summary>
public sealed class Mixer
{
    public const int SampleRate = 48000;

    /// <summary>The expected maximum of voices: 64 effects and 4 pieces of music. More only cost an allocation.</summary>
    private const int UsualVoices = 68;
    private const int BlockFrames = SampleRate / 100;
    private const float DeviceIsGoneAfter = 0.25f;

    private readonly Lock gate = new();
    private readonly List<AudioSource> playing = new(UsualVoices);
    private readonly Dictionary<string, MixerGroup> groups = [];
    private readonly float[] block = new float[BlockFrames * 2];
    private readonly Clock clock;
    private readonly double start;
    private long dueFrames;
    private long readsSeen;
    private float sinceRead = float.PositiveInfinity;
    private long reads;
    private float fadingLeft;
    private float fadingRight;

    public Mixer()
    {
        clock = World.Current.Clock;
        start = clock.UnscaledTime;
        World.Current.During(FramePhase.Draw, Step);
    }

    /// <summary>
    /// Raised on the mixing thread with each block of interleaved stereo. Without a handler or a device nothing is mixed.
    /// </summary>
    public event Action<ReadOnlySpan<float>>? Mixed;

    /// <summary>Whether a device or a handler of <see cref="Mixed"/> takes the samples. Until then no clip is decoded.</summary>
    public bool HasOutput => Mixed is not null || sinceRead < DeviceIsGoneAfter;

    /// <summary>Returns the group with a volume tag, and creates it on first use.</summary>
    public MixerGroup Group(string volumeTag)
    {
        if (!groups.TryGetValue(volumeTag, out var group))
            groups.Add(volumeTag, group = new MixerGroup());
        return group;
    }

    public bool TryGetVolume(string tag, out float decibels)
    {
        var found = groups.TryGetValue(tag, out var group);
        decibels = group?.Decibels ?? 0;
        return found;
    }

    public bool SetVolume(string tag, float decibels)
    {
        if (!groups.TryGetValue(tag, out var group))
            return false;
        group.Decibels = decibels;
        return true;
    }

    /// <summary>
    /// Mixes the next interleaved stereo samples into <paramref name="stereo"/>. The sound device may call it from any thread.
    /// </summary>
    public void Read(Span<float> stereo)
    {
        lock (gate)
        {
            reads++;
            for (; stereo.Length > block.Length; stereo = stereo[block.Length..])
                Sum(stereo[..block.Length]);
            Sum(stereo);
        }
    }

    internal void Start(AudioSource source)
    {
        lock (gate)
        {
            EndIfPlaying(source);
            if (source.Clip is not { } clip)
                return;
            if (HasOutput)
                clip.Prepare();
            source.UpdateVolumes();
            source.Voice.Start(clip);
            source.IsInMixer = true;
            playing.Add(source);
        }
    }

    internal void Stop(AudioSource source)
    {
        lock (gate)
            EndIfPlaying(source);
    }

    private void EndIfPlaying(AudioSource source)
    {
        var index = playing.IndexOf(source);
        if (index >= 0)
            End(index);
    }

    private void Step()
    {
        lock (gate)
        {
            sinceRead = reads == readsSeen ? sinceRead + clock.UnscaledStep : 0;
            readsSeen = reads;
            foreach (var source in playing)
            {
                source.UpdateVolumes();

                // The decoded effects take 23 MB, which a game without a sound device does not need.
                if (HasOutput)
                    source.Voice.Clip!.Prepare();
            }

            var due = (long)Math.Round((clock.UnscaledTime - start) * SampleRate);
            var frames = due - dueFrames;
            dueFrames = due;
            if (sinceRead < DeviceIsGoneAfter)
                return;

            if (Mixed is null)
            {
                for (var i = playing.Count - 1; i >= 0; i--)
                    if (!playing[i].Voice.Skip(frames))
                        End(i);
                return;
            }
            for (; frames > 0; frames -= BlockFrames)
                Sum(block.AsSpan(0, 2 * (int)Math.Min(frames, BlockFrames)));
        }
    }

    private void Sum(Span<float> stereo)
    {
        stereo.Clear();
        for (var i = playing.Count - 1; i >= 0; i--)
            if (!playing[i].Voice.AddTo(stereo))
                End(i);
        FadeOutStopped(stereo);
        foreach (ref var sample in stereo)
            sample = Limit(sample);
        Mixed?.Invoke(stereo);
    }

    private void End(int index)
    {
        var source = playing[index];
        var (left, right) = source.Voice.Stop();
        fadingLeft += left;
        fadingRight += right;
        source.IsInMixer = false;
        playing.RemoveAt(index);
    }

    /// <summary>Fades the last samples of stopped voices to zero within a few milliseconds, which prevents a click.</summary>
    private void FadeOutStopped(Span<float> stereo)
    {
        if (fadingLeft == 0 && fadingRight == 0)
            return;
        const float fall = 0.99f,
            inaudible = 1e-5f;
        for (var i = 0; i < stereo.Length; i += 2)
        {
            stereo[i] += fadingLeft *= fall;
            stereo[i + 1] += fadingRight *= fall;
        }
        if (Math.Abs(fadingLeft) < inaudible)
            fadingLeft = 0;
        if (Math.Abs(fadingRight) < inaudible)
            fadingRight = 0;
    }

    /// <summary>Soft-clips a sample, so that many sounds at once do not distort harshly.</summary>
    private static float Limit(float sample)
    {
        const float straight = 0.8f;
        var size = Math.Abs(sample);
        return size <= straight
            ? sample
            : MathF.CopySign(straight + (1 - straight) * MathF.Tanh((size - straight) / (1 - straight)), sample);
    }
}
