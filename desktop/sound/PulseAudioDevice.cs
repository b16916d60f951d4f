using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Plays through PulseAudio, or through PipeWire, which understands the same library. The server moves the sound when headphones are
/// plugged in or out.
/// </summary>
internal sealed unsafe partial class PulseAudioDevice : ISoundDevice
{
    private const string Library = "libpulse-simple.so.0";

    /// <summary>
    /// How much sound the server buffers. With less, it breaks up while other programs use all cores, or when a garbage collection stops
    /// the speaker. But a larger buffer also delays the sound of a click.
    /// </summary>
    private const int BufferMs = 50;

    private const int Playback = 1;
    private const int FloatFormat = 5;
    private const uint Default = uint.MaxValue;

    private readonly nint stream;

    private PulseAudioDevice(nint stream) => this.stream = stream;

    /// <summary>Returns null if there is no sound server. Waits for one that hangs.</summary>
    /// <param name="name">The name that the desktop's volume control shows.</param>
    public static PulseAudioDevice? Open(string name)
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return null;
        var format = new SampleFormat(FloatFormat, Mixer.SampleRate, Channels: 2);
        var bufferBytes = 2 * sizeof(float) * Mixer.SampleRate * BufferMs / 1000;
        var buffer = new BufferSizes(Default, (uint)bufferBytes, Default, Default, Default);
        var stream = Open(server: null, name, Playback, device: null, name, &format, channelMap: 0, &buffer, error: 0);
        return stream == 0 ? null : new PulseAudioDevice(stream);
    }

    public bool Write(float[] stereo) => Write(stream, stereo, (nuint)(stereo.Length * sizeof(float)), error: 0) == 0;

    public void Dispose() => Close(stream);

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(
        string? server,
        string program,
        int direction,
        string? device,
        string stream,
        SampleFormat* format,
        nint channelMap,
        BufferSizes* buffer,
        nint error
    );

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint stream, float[] samples, nuint bytes, nint error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Close(nint stream);

    private readonly record struct SampleFormat(int Format, uint Rate, byte Channels);

    /// <summary>All sizes are in bytes. <see cref="Default"/> leaves one to the server.</summary>
    private readonly record struct BufferSizes(uint Max, uint Target, uint BeforeStart, uint Request, uint Recording);
}
