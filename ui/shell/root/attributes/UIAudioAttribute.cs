/// <summary>Says whether switching to a screen plays a sound. Without it, it does.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UIAudioAttribute(bool playTransitionAudio) : Attribute
{
    public bool PlayTransitionAudio => playTransitionAudio;
}
