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

    [Fact]
    public void ADamagedFileIsRefused()
    {
        var whole = File.ReadAllBytes(Click);
        for (var length = 0; length < whole.Length; length += 37)
            Should.Throw<InvalidDataException>(() => OpusFile.Parse(whole[..length]));
    }
}
