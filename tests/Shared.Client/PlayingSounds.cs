/// <summary>Looks at the sounds of the current world.</summary>
public static class PlayingSounds
{
    /// <summary>Returns how many copies of the named sound are playing.</summary>
    public static int Count(string name)
    {
        var sound = AudioManager.Instance.GetSFXByName(name)!;
        return World.Current.FindAll<AudioController>().Count(slot => slot.IsLive && slot.IsAlreadyPlaying(sound));
    }
}
