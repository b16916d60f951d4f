using System.Diagnostics;

namespace Tests;

public class SpeakerTests(ScaledWindow hiddenWindow)
{
    [Fact]
    public void TheSoundOfTheShownWorldIsPlayedOnceThereIsADevice() =>
        hiddenWindow.Do(window =>
        {
            const short tenthOfFullScale = 3277;
            const float nineDecibelsMore = 0.2818f;
            const double secondsWithoutADevice = 1;
            using var world = new World();
            using var current = world.Enter();
            var clip = new AudioClip("Level", channels: 1, [.. Enumerable.Repeat(tenthOfFullScale, Mixer.SampleRate)]);
            var source = new AudioSource
            {
                Clip = clip,
                IsLooping = true,
                PlaysWhenEnabled = true,
            };
            world.Add(new SceneObject("Sound") { Components = [source] });

            window.Show(world);
            var silence = Stopwatch.StartNew();
            world.StepUntil(() => silence.Elapsed.TotalSeconds > secondsWithoutADevice);
            TestSoundDevice.PlugIn();
            world.StepUntil(() => Math.Abs(TestSoundDevice.Sample - nineDecibelsMore) < 0.001f);
        });
}
