/// <summary>The text and style of a <see cref="Kit.Button"/>, for a screen that changes them.</summary>
public sealed class ButtonFace : Component
{
    public required Image Plate { get; init; }

    public required Label Label { get; init; }

    /// <summary>Shown behind a gold button while it accepts input.</summary>
    public required SceneObject Glow { get; init; }

    /// <summary>The button's look: one of the <see cref="ButtonStyle"/> constants.</summary>
    public required string Style { get; set; }

    /// <summary>
    /// When set, the skin that was last applied to this frame chooses the <see cref="Style"/>. The frame needs no shapes.
    /// </summary>
    public TrapeziumFrameUI? Frame { get; set; }

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    protected override void OnEnabled() => Show();

    protected override void OnLateUpdate() => Show();

    private void Show()
    {
        if ((Frame?.currentSkin ?? Frame?.defaultSkin) is { } skin)
            Style = skin.buttonStyle;
        if (Plate.Sprite?.Name != Style)
            Plate.Sprite = World.Get<UISprites>()[Style];

        var isGold = Style is ButtonStyle.Gold or ButtonStyle.Play;
        Color textColor = isGold ? Palette.OnGold : Palette.Cream;
        if (Label.Color != textColor)
            Kit.SetTitleColor(Label, textColor);
        Glow.IsActive = isGold && Object.Get<Control>() is { IsInteractable: true };
    }
}
