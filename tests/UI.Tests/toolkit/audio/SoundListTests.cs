public class SoundListTests
{
    /// <summary>31 % of full scale. The speaker's limiter would turn down all other sounds for a higher peak.</summary>
    private const int MaxPeak = 10_158;

    private const string Asked = """
        NextScreen PrevScreen BoldButton PlayButton BuyLoot InvalidMove UIFailAction CardWhoosh Countdown TurnTimerCountdown
        YourTurn OpponentsTurn GameStart HeroIntro BuffRotate RevealCard NewCard Craft ChatMessage ChallengeReceived
        AchievementUnlocked CrowdCheer CrowdDisappointed StingLose SearchPing FoundGamePing ScanCardLoop ScanCardFound ScanCardClaim
        StingWin StingWinAstral StingWinDread StingWinMountain StingWinNature StingWinStorm StingWinTech MaxCard
        Charge Fire Damage Heal ModifyUp ModifyDown MenuMusic InGameMusic
        OpenPayout RevealUncommon RevealRare RevealMythic
        """;

    [Fact]
    public void EverySoundThatTheClientAsksForCanBeHeard()
    {
        using var world = new World();
        using var current = world.Enter();
        var sounds = world.Resources.Get<SoundList>()!.Sounds;
        sounds.Select(sound => sound.Name).Order().ShouldBe(Asked.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Order());
        // Only effects are checked, because music takes seconds to decode.
        var clips = sounds
            .Where(sound => sound.m_AudioMixerGroup == AudioManager.SFXVolume)
            .SelectMany(sound => sound.Clips.Select(clip => (clip.Name, sound.m_Looping)));
        Parallel.ForEach(
            clips,
            clip => CheckWave(Path.Combine(world.Application.ContentFolder, "sounds", clip.Name + ".opus"), clip.m_Looping)
        );
    }

    private static void CheckWave(string path, bool loops)
    {
        var file = OpusFile.Parse(File.ReadAllBytes(path));
        var samples = file.Decode();
        samples.Max(sample => Math.Abs((int)sample)).ShouldBeInRange(700, MaxPeak, path);
        // A step at the end clicks, and so does one at the seam of a loop.
        var next = loops ? samples[0] : 0;
        Math.Abs(samples[^file.Channels] - next).ShouldBeLessThan(600, path);
    }
}
