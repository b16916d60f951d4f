using System.Runtime.InteropServices;

namespace Engine.UI;

/// <summary>Records a mixer's output until it is disposed.</summary>
public sealed class SoundRecording : IDisposable
{
    private readonly Mixer mixer;
    private readonly List<float> samples = [];

    public SoundRecording(Mixer mixer)
    {
        this.mixer = mixer;
        mixer.Mixed += Record;
    }

    /// <summary>The recorded samples, as interleaved stereo.</summary>
    public ReadOnlySpan<float> Samples => CollectionsMarshal.AsSpan(samples);

    public void Save(string path) => WaveFile.Write(path, 2, Samples);

    public void Dispose() => mixer.Mixed -= Record;

    private void Record(ReadOnlySpan<float> stereo) => samples.AddRange(stereo);
}
