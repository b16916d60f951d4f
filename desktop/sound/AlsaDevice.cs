using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Plays on the default sound card of a machine without a sound server.</summary>
internal sealed unsafe partial class AlsaDevice : ISoundDevice
{
    private const string Library = "libasound.so.2";
    private const uint BufferMicroseconds = 50_000;
    private const int Playback = 0;
    private const int FloatFormat = 14;
    private const int Interleaved = 3;

    private readonly nint card;

    private AlsaDevice(nint card) => this.card = card;

    /// <summary>Returns null if there is no card, or another program uses it.</summary>
    public static AlsaDevice? Open()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return null;
        SetErrorHandler(&Ignore); // else the library prints forty lines where there is no card
        if (Open(out var card, "default", Playback, mode: 0) < 0)
            return null;
        var device = new AlsaDevice(card);
        if (SetFormat(card, FloatFormat, Interleaved, channels: 2, Mixer.SampleRate, canResample: 1, BufferMicroseconds) >= 0)
            return device;
        device.Dispose();
        return null;
    }

    public bool Write(float[] stereo)
    {
        fixed (float* samples = stereo)
        {
            for (var i = 0; i < stereo.Length; )
            {
                var frames = (int)Write(card, samples + i, (nuint)(stereo.Length - i) / 2);
                if (frames < 0 && Recover(card, frames, isSilent: 1) < 0)
                    return false;
                i += 2 * Math.Max(frames, 0); // a signal or a gap in the sound ends a call early
            }
        }
        return true;
    }

    public void Dispose() => Close(card);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [LibraryImport(Library, EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [LibraryImport(Library, EntryPoint = "snd_pcm_open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(out nint card, string name, int direction, int mode);

    [LibraryImport(Library, EntryPoint = "snd_pcm_set_params")]
    private static partial int SetFormat(nint card, int format, int access, uint channels, uint rate, int canResample, uint latency);

    [LibraryImport(Library, EntryPoint = "snd_pcm_writei")]
    private static partial nint Write(nint card, float* samples, nuint frames);

    [LibraryImport(Library, EntryPoint = "snd_pcm_recover")]
    private static partial int Recover(nint card, int error, int isSilent);

    [LibraryImport(Library, EntryPoint = "snd_pcm_close")]
    private static partial int Close(nint card);
}
