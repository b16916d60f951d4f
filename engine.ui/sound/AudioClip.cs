namespace Engine.UI;

/// <summary>A sound, decoded once into memory so that playing it allocates nothing. All clips have the mixer's sample rate.</summary>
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

    /// <summary>Opens an Opus file and reads only its length. It is decoded when it is first heard or prepared.</summary>
    public static AudioClip Load(string path) => new(path);

    public string Name { get; }

    public int Channels { get; }

    /// <summary>The number of samples in each channel.</summary>
    public int Frames { get; }

    /// <summary>The clip's length in seconds.</summary>
    public float Length => Frames / (float)Mixer.SampleRate;

    /// <summary>Whether the clip is decoded, or being decoded.</summary>
    public bool IsPrepared => path is null || preparation is not null;

    /// <summary>The interleaved samples. Only the first <see cref="ReadyFrames"/> frames are valid.</summary>
    internal short[] Samples => samples ?? [];

    /// <summary>The number of frames decoded so far. A voice that reaches this point waits for the decoder.</summary>
    internal int ReadyFrames => readyFrames;

    /// <summary>Starts decoding the clip on a pool thread, if that has not happened yet.</summary>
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
        catch (Exception exception)
        {
            World.CurrentOrNull?.Log.Write(LogType.Error, $"The sound {Name} cannot be decoded: {exception.Message}");
        }
        finally
        {
            readyFrames = Frames; // what a damaged file lacks is silence; nobody waits for it
        }
    }
}
