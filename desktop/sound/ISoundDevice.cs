namespace Desktop;

/// <summary>An open sound output. It takes stereo at <see cref="Mixer.SampleRate"/>, where 1 is full scale.</summary>
internal interface ISoundDevice : IDisposable
{
    /// <summary>Waits until the device has room for the samples. Returns false once the device is lost.</summary>
    bool Write(float[] stereo);
}
