public class OpusFileTests
{
    private static string Click => Path.Combine(new World().Application.ContentFolder, "sounds", "NextScreen-1.opus");

    [Fact]
    public async Task AClipKnowsItsLengthBeforeItIsDecodedAndPlaysAsSoonAsItIs()
    {
        using var world = new World();
        var clip = AudioClip.Load(Click);
        clip.Length.ShouldBeInRange(0.1f, 0.5f);
        OpusFile.Parse(File.ReadAllBytes(Click)).Frames.ShouldBe(clip.Frames);

        var source = new AudioSource { Clip = clip };
        world.Add(new SceneObject { Components = [source] });
        source.Play();
        await clip.Prepare();
        using var recording = new SoundRecording(world.Get<Mixer>());
        world.Step(0.1);
        recording.Samples.ToArray().Max().ShouldBeGreaterThan(0.05f);
    }

    [Fact]
    public void APlayingClipIsDecodedOnlyOnceADeviceAsksForSamples()
    {
        using var world = new World();
        var source = new AudioSource { Clip = AudioClip.Load(Click), IsLooping = true };
        world.Add(new SceneObject { Components = [source] });
        source.Play();
        world.Step(0.1);
        source.Clip.IsPrepared.ShouldBeFalse();

        world.Get<Mixer>().Read(new float[64]);
        world.Step(0.1);

        source.Clip.IsPrepared.ShouldBeTrue();
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(1.03f)]
    public async Task MusicIsDecodedWhileItPlaysAndLoopsWithoutAPause(float pitch)
    {
        using var world = new World();
        var music = File.ReadAllBytes(Path.Combine(world.Application.ContentFolder, "sounds", "MenuMusic.opus"));
        var wholePages = music.AsSpan(0, 600_000).LastIndexOf("OggS"u8);
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, music[..wholePages]);
        var source = new AudioSource
        {
            Clip = AudioClip.Load(path),
            IsLooping = true,
            Pitch = pitch,
        };
        world.Add(new SceneObject { Components = [source] });
        source.Play();
        await source.Clip.Prepare();
        File.Delete(path);
        source.Clip.Length.ShouldBeInRange(31, 60);

        world.Step(10);
        source.Time.ShouldBe(0, "What passes unheard would have to be decoded at once later");

        using var recording = new SoundRecording(world.Get<Mixer>());
        world.Step(source.Clip.Length / pitch + 1);

        var secondLap = 2 * (int)MathF.Ceiling(source.Clip.Frames / pitch);
        for (var i = 0; i < Mixer.SampleRate; i++)
            recording.Samples[secondLap + i].ShouldBe(recording.Samples[i], tolerance: 0.01f);
    }

    [Fact]
    public void ADamagedFileIsRefused()
    {
        var whole = File.ReadAllBytes(Click);
        for (var length = 0; length < whole.Length; length += 37)
            Should.Throw<InvalidDataException>(() => OpusFile.Parse(whole[..length]));
    }
}
