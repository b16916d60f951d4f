using System.Runtime.InteropServices;

public class CrossFadeTests
{
    private const int MenuTone = 440;
    private const int MatchTone = 660;
    private const int WaveHeader = 44;

    /// <summary>Listen to the file in artifacts/sounds to hear it.</summary>
    [Fact]
    public void OneTrackFadesOutAsTheOtherFadesIn()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var manager = new AudioManager { m_AudioPrefab = AudioController.Prefab };
        world.Add(new SceneObject { Components = [manager] });
        manager.PlayMusic(Music(MenuTone), 1, 0.1f);
        Run(0.5);
        using var recording = new SoundRecording(world.Get<Mixer>());
        manager.PlayMusic(Music(MatchTone), 1, 1);
        Run(1.25);

        var file = Path.Combine(AppContext.BaseDirectory, "../../../sounds/cross-fade.wav");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        recording.Save(file);
        var samples = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(file).AsSpan(WaveHeader)).ToArray();
        foreach (
            var (at, menu, match) in new[] { (0.0, 0.5, 0.0), (0.25, 0.375, 0.125), (0.5, 0.25, 0.25), (0.75, 0.125, 0.375), (1.1, 0, 0.5) }
        )
        {
            Level(MenuTone, at).ShouldBe(menu, 0.03);
            Level(MatchTone, at).ShouldBe(match, 0.03);
        }

        void Run(double seconds)
        {
            for (; seconds > 0.001; seconds -= 0.01)
                world.Step(0.01);
        }

        // Returns the amplitude of a frequency over a twentieth of a second.
        double Level(int tone, double at)
        {
            var first = (int)(at * Mixer.SampleRate);
            var count = Mixer.SampleRate / 20;
            var (real, imaginary) = (0.0, 0.0);
            for (var i = 0; i < count; i++)
            {
                var (sine, cosine) = Math.SinCos(Math.Tau * tone * i / Mixer.SampleRate);
                real += samples[(first + i) * 2] * cosine;
                imaginary += samples[(first + i) * 2] * sine;
            }
            return 2 * Math.Sqrt(real * real + imaginary * imaginary) / count / short.MaxValue;
        }
    }

    private static SFXData Music(int tone)
    {
        var wave = Enumerable
            .Range(0, Mixer.SampleRate)
            .Select(i => (short)(Math.Sin(Math.Tau * tone * i / Mixer.SampleRate) * short.MaxValue / 2));
        return new SFXData { m_Clip = new AudioClip($"{tone}", 1, [.. wave]), m_Looping = true };
    }
}
