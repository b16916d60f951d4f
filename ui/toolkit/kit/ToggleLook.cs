/// <summary>Makes parts of a toggle follow its state, also when the state is set silently.</summary>
internal sealed class ToggleLook : Component
{
    public required Toggle Toggle { get; init; }

    /// <summary>Dark on the gold of a lit toggle, faint on a disabled one.</summary>
    public Label? Title { get; init; }

    public SceneObject? ShownWhenOn { get; init; }

    protected override void OnLateUpdate()
    {
        ShownWhenOn?.IsActive = Toggle.IsOn;
        var color = Toggle switch
        {
            { IsOn: true } => Palette.OnGold,
            { IsInteractable: false } => ((Color)Palette.Quiet) with { A = 0.5f },
            _ => Palette.Cream,
        };
        if (Title is not null && Title.Color != color)
            Kit.SetTitleColor(Title, color);
    }
}
