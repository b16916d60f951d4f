/// <summary>Plays a click when the control on the same object is used. Add it before the control.</summary>
public sealed class ControlSound : Component, IPointerClick, IEndDrag
{
    public const string Click = "NextScreen";

    /// <summary>The name of the sound. Null chooses one by the style of the button; empty plays none.</summary>
    public string? Sound { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && Object.Get<Control>() is { AcceptsInput: true })
            Play();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (Object.Get<Slider>() is not null)
            OnPointerClick(pointer);
    }

    public void Play() => Play(Sound ?? SoundOfStyle(Object.Get<ButtonFace>()?.Style));

    /// <summary>Plays a sound through <see cref="AudioManager.PlayDefaultClick"/>, if the world has sound at all.</summary>
    public static void Play(string sound)
    {
        if (sound.Length > 0 && AudioManager.IsInstantiated)
            AudioManager.Instance?.PlayDefaultClick(sound);
    }

    private static string SoundOfStyle(string? style) =>
        style switch
        {
            ButtonStyle.Play => "PlayButton",
            ButtonStyle.Gold => "BoldButton",
            _ => Click,
        };
}
