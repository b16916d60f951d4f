namespace Engine.UI;

/// <summary>
/// A piece of sound, decoded once into memory: decoding allocates, and a frame may not. All sound runs at the mixer's
/// rate, so nothing is ever converted.
/// </summary>
public sealed class AudioClip
{
    private readonly string? path;
    private readonly Lock gate = new();
    private short[]? samples;
    private volatile int readyFrames;
    private Task? preparation;

    public AudioClip(string name, int channels, short[] samples)
    {
        Name = name;
        Channels = channels is 1 or 2
            ? channels
            : throw new ArgumentOutOfRangeException(nameof(channels), channels, "a clip has one channel or two");
        Frames = samples.Length / channels;
        this.samples = samples;
        readyFrames = Frames;
    }

    private AudioClip(string path)
    {
        var file = OpusFile.Measure(path);
        this.path = path;
        Name = Path.GetFileNameWithoutExtension(path);
        Channels = file.Channels;
        Frames = file.Frames;
    }

    /// <summary>Reads how long it is. The rest is read and decoded when it is first played or prepared.</summary>
    public static AudioClip Load(string path) => new(path);

    public string Name { get; }

    public int Channels { get; }

    /// <summary>Samples of each channel.</summary>
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => Frames / (float)Mixer.SampleRate;

    /// <summary>Interleaved; the first <see cref="ReadyFrames"/> are there.</summary>
    internal short[] Samples => samples ?? [];

    /// <summary>A voice that catches up with the decoder waits for it.</summary>
    internal int ReadyFrames => readyFrames;

    /// <summary>Decodes in the background, some 200 times faster than it plays.</summary>
    public Task Prepare()
    {
        if (path is null)
            return Task.CompletedTask;
        lock (gate)
            return preparation ??= Task.Run(Decode);
    }

    private void Decode()
    {
        try
        {
            samples = new short[Frames * Channels];
            OpusFile.Parse(File.ReadAllBytes(path!)).Decode(samples, frames => readyFrames = frames);
        }
        catch (Exception fault)
        {
            World.CurrentOrNull?.Log.Write(LogType.Error, $"The sound {Name} cannot be decoded: {fault.Message}");
        }
        finally
        {
            readyFrames = Frames; // what a damaged file lacks is silence; nobody waits for it
        }
    }
}
