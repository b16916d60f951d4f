/// <summary>All sounds of the game, from content/sounds.</summary>
public sealed class SoundList : Asset
{
    public SFXData[] Sounds = [];
}
