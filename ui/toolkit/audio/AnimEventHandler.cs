/// <summary>Plays the sounds that the events of an animation name.</summary>
public sealed class AnimEventHandler : Component
{
    public void AnimSound(string animSoundName) => AudioManager.Instance.PlaySound2D(animSoundName, 1);
}
