using System.Diagnostics;

namespace Tests;

public class SpeakerTests(ScaledWindow hiddenWindow)
{
    [Fact]
    public void TheSoundOfTheShownWorldIsPlayedOnceThereIsADeviceAndAgainAfterItWasSuspended() =>
        hiddenWindow.Do(window =>
        {
            const short tenthOfFullScale = 3277;
            const float nineDecibelsMore = 0.2818f;
            const double secondsWithoutADevice = 1;
            const double secondsUntilTheDeviceIsReplaced = 3.5;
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
            world.StepUntil(IsHeard);

            TestSoundDevice.Suspend();
            var suspension = Stopwatch.StartNew();
            world.StepUntil(() => suspension.Elapsed.TotalSeconds > secondsUntilTheDeviceIsReplaced);
            TestSoundDevice.Resume();

            // The old device may still play for a moment before it closes.
            var resumed = TestSoundDevice.Seconds;
            world.StepUntil(() => TestSoundDevice.Seconds - resumed > 1 && IsHeard());

            bool IsHeard() => Math.Abs(TestSoundDevice.Sample - nineDecibelsMore) < 0.001f;
        });
}
