/*
 * Checks how AudioManager hands sounds to its slots: reuse when all are busy, release after an end
 * or silence, limits on repeated sounds and music cross-fades. It also covers UIAudio and
 * SoundObject, which start sounds from the scene. Sound and Manager build the input, Run moves the
 * world on in frames of 1/60 s, and the tests then look at slots by name or at recorded samples.
 */
using System.Numerics;

public class AudioManagerTests : IDisposable
{
    private const double Frame = 1 / 60.0;
    private readonly World world = new(randomSeed: 1);
    private readonly World.Scope scope;
    private readonly List<string> errors = [];

    public AudioManagerTests()
    {
        scope = world.Enter();
        world.Log.Written += (type, text, _) =>
        {
            if (type == LogType.Error)
                errors.Add(text);
        };
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    /// <summary>
    /// Each sample is 16384 of 32768, a constant level of 0.5, so volumes can be read straight off
    /// the mix.
    /// </summary>
    private static AudioClip Clip(double seconds) =>
        new("Clip", 1, [.. Enumerable.Repeat((short)16384, (int)(seconds * Mixer.SampleRate))]);

    private static SFXData Sound(string name, double seconds = 2, bool loops = false)
    {
        // The name can only be set from JSON.
        var sfx = Newtonsoft.Json.JsonConvert.DeserializeObject<SFXData>($$"""{ "Name": "{{name}}" }""")!;
        sfx.m_Clip = Clip(seconds);
        sfx.m_Looping = loops;
        return sfx;
    }

    private AudioManager Manager(params SFXData[] sounds)
    {
        var manager = new AudioManager { m_AudioPrefab = AudioController.Prefab, m_SFXList = sounds };
        world.Add(new SceneObject("Audio") { Components = [manager] });
        return manager;
    }

    private void Run(double seconds)
    {
        // The last step is cut to what is left, and 1e-9 keeps a rounding remainder from adding
        // one more tiny step. 0.02 s becomes 1/60 s and about 0.0033 s.
        for (var left = seconds; left > 1e-9; left -= Frame)
            world.Step(Math.Min(left, Frame));
    }

    [Fact]
    public void AClickThatIsAskedForTwiceInAFramePlaysOnce()
    {
        var manager = Manager(Sound("NextScreen"), Sound("PrevScreen"));

        manager.PlayMenuClickSFX("NextScreen");
        manager.PlayMenuClickSFX("PrevScreen");
        manager.PlayMenuClickSFX("NextScreen");
        // Three requests for two names give two sounds, as the repeat in the same frame is
        // dropped. A frame later the name plays again, which makes 3.
        world.FindAll<AudioController>().Count.ShouldBe(2);

        Run(Frame);
        manager.PlayMenuClickSFX("NextScreen");
        world.FindAll<AudioController>().Count.ShouldBe(3);
    }

    [Fact]
    public void ARepeatedNameSilencesNothing()
    {
        var manager = Manager(Sound("NextScreen"), Sound("NextScreen"), Sound("PrevScreen"));
        errors.ShouldHaveSingleItem().ShouldContain("NextScreen");
        // The doubled entry costs one error, and the entry after it still plays.
        manager.PlaySound2D("PrevScreen", 1).ShouldNotBeNull();
        manager.PlaySound2D("Nothing", 1).ShouldBeNull();
        errors[1].ShouldBe("Failed to find SFX: Nothing");
    }

    [Fact]
    public void SlotsAreTakenInTurnAndTheNewestIsTakenAgainWhenAllAreBusy()
    {
        var manager = Manager(Sound("Loop", loops: true));
        manager.PlaySound2D("Loop", 1)!.Object.Name.ShouldBe("SFX Slot 2");
        for (var i = 2; i < 64; i++)
            manager.PlaySound2D("Loop", 1);
        // After the first call and 62 more, this is the 64th loop. All slots are busy by then, so
        // the next call gets this one again.
        var last = manager.PlaySound2D("Loop", 1)!;
        manager.PlaySound2D("Loop", 1).ShouldBeSameAs(last);

        var stopped = manager.Object.Find("--- Audio Root ---/SFX Slot 30")!;
        stopped.IsActive = false;
        manager.PlaySound2D("Loop", 1)!.Object.ShouldBeSameAs(stopped);
    }

    [Theory]
    [InlineData(Frame)]
    [InlineData(0.2)]
    public void ASoundFadesOutBeforeItsEndAndFreesItsSlot(double frame)
    {
        var slot = Manager(Sound("Long", seconds: 2)).PlaySound2D("Long", 1)!;
        Run(1.88);
        slot.Object.IsActive.ShouldBeTrue();
        slot.m_AudioSource.Volume.ShouldBe(1);
        var frames = 0;
        for (; slot.Object.IsActive && frames < 10; frames++)
            world.Step(frame);
        // 0.12 s of the clip remain, or 7.2 frames of 1/60 s, so at most 7 frames means the slot
        // is freed before the end. At least 2 means that even a 0.2 s frame, longer than the rest,
        // doesn't end the sound in one step.
        frames.ShouldBeInRange(2, 7);
    }

    [Fact]
    public void SilentSoundsLeaveTheirSlots()
    {
        var slot = Manager(Sound("Click")).PlaySound2D("Click", 0)!;
        Run(0.1);
        slot.Object.IsActive.ShouldBeFalse();
    }

    [Fact]
    public void MusicCrossFades()
    {
        var manager = Manager(Sound("MenuMusic", loops: true), Sound("InGameMusic", loops: true));
        manager.PlayMusic("MenuMusic", 1, 0.25f);
        Run(0.5);
        // Recording starts before the second track, so the first samples still hold the menu music
        // at full volume.
        using var recording = new SoundRecording(world.Get<Mixer>());
        manager.PlayMusic("InGameMusic", 0.5f, 0.5f);
        Run(1);
        var sum = recording.Samples.ToArray();
        // Both clips have a level of 0.5. The mix goes from the first at full volume to the second at half volume.
        sum[0].ShouldBe(0.5f, 0.02f);
        sum[Mixer.SampleRate / 2].ShouldBe(0.5f, 0.03f);
        // Only the second track is left: 0.5 × 0.5 = 0.25.
        sum[^1].ShouldBe(0.25f, 0.01f);

        manager.PlayMusic("InGameMusic", 1, 0.01f);
        Run(0.5);
        // Asking for the running track keeps it in its slot and moves its volume gradually: after
        // 0.5 s it is at 0.75, halfway from 0.5 to 1.
        Slot(3).m_AudioSource.Volume.ShouldBe(0.75f, 0.02f);
        Slot(4).Object.IsActive.ShouldBeFalse();

        AudioController Slot(int number) => manager.Object.Find($"--- Audio Root ---/Music Slot {number}")!.Get<AudioController>()!;
    }

    [Fact]
    public void ManyCardsFlippingTogetherPlayOneSound()
    {
        var manager = Manager(Sound("BuffRotate"));
        int Busy() => manager.Object.Find("--- Audio Root ---")!.Children.Count(slot => slot.IsActive);
        manager.PlayBuffRotateSFX();
        Run(0.5);
        manager.PlayBuffRotateSFX();
        Busy().ShouldBe(1);
        Run(0.3);
        // 0.8 s after the first sound another is let through, while at 0.5 s it was dropped. The
        // first clip lasts 2 s, so two slots are busy now.
        manager.PlayBuffRotateSFX();
        Busy().ShouldBe(2);
    }

    [Fact]
    public void ASoundUsesItsVariationsPitchAndPosition()
    {
        var sfx = Sound("Stone");
        sfx.m_ClipCollection = [Clip(1), Clip(2), Clip(3)];
        sfx.m_RandomPitch = true;
        sfx.m_MinPitch = 0.9f;
        sfx.m_MaxPitch = 1.1f;
        var manager = Manager(sfx);
        // ToList is needed: without it each check below would run the query again and play 60 more
        // sounds.
        var slots = Enumerable
            .Range(0, 60)
            .Select(_ => manager.PlaySound("Stone", new Vector3(3, 0, 0), true, 0.5f)!.m_AudioSource)
            .ToList();
        slots.Select(source => source.Clip).Distinct().Count().ShouldBe(3);
        slots.ShouldAllBe(source =>
            source.Pitch >= 0.9f
            && source.Pitch <= 1.1f
            && source.SpatialBlend == 1
            && source.Volume == 0.5f
            && source.Placement.Position.X == 3
        );
    }

    [Fact]
    public void AnAnimatedTriggerStartsASoundAndStopsOnlyALoop()
    {
        var shot = new AudioSource { Clip = Clip(5) };
        var loop = new AudioSource { Clip = Clip(5), IsLooping = true };
        UIAudio first = new() { audioSource = shot, trigger = true },
            second = new() { audioSource = loop, trigger = true };
        world.Add(new SceneObject { Components = [shot, first] });
        world.Add(new SceneObject { Components = [loop, second] });
        world.Step(Frame);
        (shot.IsPlaying, loop.IsPlaying).ShouldBe((true, true));
        // Clearing the trigger stops the looping source, while the single shot plays on.
        first.trigger = second.trigger = false;
        world.Step(Frame);
        (shot.IsPlaying, loop.IsPlaying).ShouldBe((true, false));
    }

    [Fact]
    public void AnObjectCanBeASound()
    {
        var manager = Manager(Sound("Damage"));
        var made = SoundObject.Template("Damage").Instantiate();
        // One frame is enough for the object to start its sound in the manager and be gone itself.
        world.Step(Frame);
        (made == null).ShouldBeTrue();
        manager.Object.Find("--- Audio Root ---/SFX Slot 2")!.IsActive.ShouldBeTrue();
    }
}
