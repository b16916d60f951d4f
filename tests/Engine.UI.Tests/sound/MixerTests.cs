public sealed class MixerTests : IDisposable
{
    private const double Frame = 1 / 60.0;
    private readonly World world = new();
    private readonly Mixer mixer;

    public MixerTests() => mixer = world.Get<Mixer>();

    private AudioSource Source(AudioClip clip, Action<AudioSource>? set = null)
    {
        var source = new AudioSource { Clip = clip };
        set?.Invoke(source);
        world.Add(new SceneObject("Source") { Components = [source] });
        source.Play();
        return source;
    }

    private static AudioClip Tone(double hertz, double seconds, short height = 8000)
    {
        var samples = new short[(int)(seconds * Mixer.SampleRate)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)Math.Round(height * Math.Cos(2 * Math.PI * hertz * i / Mixer.SampleRate));
        return new AudioClip("Tone", 1, samples);
    }

    private static AudioClip Level(short height, double seconds) => Tone(0, seconds, height);

    private SoundRecording Record(double seconds)
    {
        using var recording = new SoundRecording(mixer);
        for (var left = seconds; left > 1e-9; left -= Frame)
            world.Step(Math.Min(left, Frame));
        return recording;
    }

    private static int SignChanges(ReadOnlySpan<float> stereo)
    {
        var changes = 0;
        for (var i = 2; i < stereo.Length; i += 2)
            if ((stereo[i] < 0) != (stereo[i - 2] < 0))
                changes++;
        return changes;
    }

    private static float LargestJump(ReadOnlySpan<float> stereo)
    {
        var largest = 0f;
        for (var i = 2; i < stereo.Length; i++)
            largest = Math.Max(largest, Math.Abs(stereo[i] - stereo[i - 2]));
        return largest;
    }

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(1, 880)]
    [InlineData(2, 1760)]
    [InlineData(0.5f, 440)]
    public void PitchChangesTheFrequency(float pitch, int expectedSignChanges)
    {
        Source(Tone(440, 3), it => it.Pitch = pitch);
        var sum = Record(1).Samples;
        sum.Length.ShouldBe(2 * Mixer.SampleRate);
        SignChanges(sum).ShouldBeInRange(expectedSignChanges - 1, expectedSignChanges + 1);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(1.03f)]
    public void ALoopHasNoSeam(float pitch)
    {
        var source = Source(Tone(400, 0.05), it => (it.IsLooping, it.Pitch) = (true, pitch));
        var sum = Record(0.4).Samples;
        LargestJump(sum[4..]).ShouldBeLessThan(0.25f * 2 * MathF.PI * 400 * pitch / Mixer.SampleRate * 1.05f);
        source.IsPlaying.ShouldBeTrue();
        source.Time.ShouldBeInRange(0, 0.05f);
    }

    [Fact]
    public void StoppingAndLoweringTheVolumeDoNotClick()
    {
        var source = Source(Level(16000, 5));
        Record(0.1);
        using var recording = new SoundRecording(mixer);
        source.Volume = 0.2f;
        world.Step(Frame);
        source.Object.IsActive = false;
        world.Step(Frame);
        world.Step(Frame);
        LargestJump(recording.Samples).ShouldBeLessThan(0.01f);
        recording.Samples[^1].ShouldBe(0, 1e-3f);
        source.IsPlaying.ShouldBeFalse();
    }

    [Fact]
    public void AGroupHasItsVolumeInDecibels()
    {
        Source(Level(16384, 5), it => it.Group = mixer.Group("SFXVolume"));
        mixer.SetVolume("SFXVolume", -20).ShouldBeTrue();
        Record(0.1).Samples[^1].ShouldBe(0.05f, 1e-4f);
        mixer.SetVolume("SFXVolume", -144);
        Record(0.1).Samples[^1].ShouldBe(0);
        mixer.TryGetVolume("SFXVolume", out var decibels).ShouldBeTrue();
        decibels.ShouldBe(-144);
        mixer.TryGetVolume("Unknown", out _).ShouldBeFalse();
    }

    [Theory]
    [InlineData(1, 10, 0, 0.5f)] // near, on the right
    [InlineData(1, 15, 0, 0.25f)]
    [InlineData(1, 25, 0, 0)]
    [InlineData(0, 25, 0.5f, 0.5f)]
    public void APositionedSourceFadesWithDistance(float blend, float x, float left, float right)
    {
        var source = Source(
            Level(short.MaxValue, 5),
            it => (it.SpatialBlend, it.MinDistance, it.MaxDistance, it.Volume) = (blend, 10, 20, 0.5f)
        );
        source.Placement.Position = new(x, 0, 0);
        var sum = Record(0.1).Samples;
        sum[^2].ShouldBe(left, 1e-3f);
        sum[^1].ShouldBe(right, 1e-3f);
    }

    [Fact]
    public void ASoundEndsByTheClockWithOrWithoutAnOutputDevice()
    {
        var events = Source(Level(1000, 0.5));
        Record(0.45);
        events.IsPlaying.ShouldBeTrue();
        Record(0.1);
        events.IsPlaying.ShouldBeFalse();

        events.Play();
        world.Step(0.45);
        events.Time.ShouldBe(0.45f, 1e-3f);
        world.Step(0.1);
        events.IsPlaying.ShouldBeFalse();
    }

    [Fact]
    public void ADeviceThatReadsSetsThePaceUntilItIsGone()
    {
        var source = Source(Level(1000, 60));
        var buffer = new float[2 * 1024];
        mixer.Read(buffer);
        world.Step(Frame);
        world.Step(Frame);
        source.Time.ShouldBe(1024f / Mixer.SampleRate, 1e-4f);
        buffer.ShouldAllBe(sample => sample > 0);

        for (var i = 0; i < 60; i++)
            world.Step(Frame);
        source.Time.ShouldBeGreaterThan(0.5f);
    }

    [Fact]
    public void MixedAudioCanBeSavedAsAFile()
    {
        Source(Level(8192, 1));
        var path = Path.GetTempFileName();
        try
        {
            Record(0.5).Save(path);
            var file = File.ReadAllBytes(path);
            file.Length.ShouldBe(44 + Mixer.SampleRate / 2 * 4);
            BitConverter.ToInt16(file, file.Length - 2).ShouldBe((short)8192);
        }
        finally
        {
            File.Delete(path);
        }
    }

    [Fact]
    public void ManyLoudSoundsStayInRange()
    {
        for (var i = 0; i < 68; i++)
            Source(Tone(100 + 10 * i, 1, short.MaxValue));
        foreach (var sample in Record(0.5).Samples)
            Math.Abs(sample).ShouldBeLessThanOrEqualTo(1);
    }

    [Fact]
    public void AFrameWithAllVoicesAllocatesNothing()
    {
        for (var i = 0; i < 68; i++)
            Source(Tone(100 + 10 * i, 0.5), it => (it.IsLooping, it.Pitch) = (true, 1 + 0.001f * i));
        mixer.Mixed += _ => { };
        using var current = world.Enter();
        for (var i = 0; i < 3; i++)
            world.Step(Frame);
        Allocations
            .Measure(() =>
            {
                for (var i = 0; i < 10; i++)
                    world.Step(Frame);
            })
            .ShouldBe(0);
    }
}
