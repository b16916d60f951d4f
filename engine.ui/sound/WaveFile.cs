using System.Buffers.Binary;

namespace Engine.UI;

/// <summary>Writes 16-bit WAV files, for inspecting mixed or generated sound.</summary>
public static class WaveFile
{
    public static void Write(string path, int channels, ReadOnlySpan<float> samples)
    {
        const int header = 44;
        var bytes = new byte[header + 2 * samples.Length];
        "RIFF"u8.CopyTo(bytes);
        Number(4, bytes.Length - 8);
        "WAVEfmt "u8.CopyTo(bytes.AsSpan(8));
        Number(16, 16);
        Number(20, 1 | channels << 16); // plain samples
        Number(24, Mixer.SampleRate);
        Number(28, Mixer.SampleRate * channels * 2);
        Number(32, channels * 2 | 16 << 16); // bytes of a frame, bits of a sample
        "data"u8.CopyTo(bytes.AsSpan(36));
        Number(40, 2 * samples.Length);
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(
                bytes.AsSpan(header + 2 * i),
                (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue)
            );
        File.WriteAllBytes(path, bytes);

        void Number(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), value);
    }
}
