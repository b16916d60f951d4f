using static Engine.UI.Rects;

/// <summary>What the tiles of products and directories share.</summary>
internal static class StoreTile
{
    public const float CornerRadius = 12;

    /// <summary>Declares a dark plate in a gold rim that can be pressed.</summary>
    /// <param name="frame">The sprite of the rim.</param>
    /// <param name="badge">Lies on the rim.</param>
    public static SceneObject Build(
        float width,
        float height,
        Button button,
        string frame,
        SceneObject? badge,
        params SceneObject[] contents
    )
    {
        var rim = Kit.Plate(frame, Fill(frame == "frame" ? -7 : -5));
        rim.Get<Image>()!.ReceivesPointer = false;
        rim.Get<Image>()!.BorderScale = frame == "frame" ? 0.7f : 1;
        var body = new SceneObject("Body")
        {
            Rect = Fill(),
            Children = [Kit.Shadow(Fill(-16, -8, -16, -26)), Ground(Palette.Panel), .. contents, rim],
        };
        if (badge is not null)
            body.Add(badge);
        var tile = Kit.Pressable("Tile", FromTopLeft(0, 0, width, height), button, body);
        var response = tile.Get<PointerResponse>()!;
        response.HoverRise = 6;
        response.PressDepth = 0.02f;
        return tile;

        static SceneObject Ground(Color color) =>
            new("Ground")
            {
                Components =
                [
                    new CoverImage
                    {
                        CornerRadius = CornerRadius,
                        Color = color,
                        ReceivesPointer = false,
                    },
                ],
            };
    }

    /// <summary>One line of small capitals below a name.</summary>
    public static SceneObject Caption(Label label, RectPlacement rect, float size, TextAlignment alignment = TextAlignment.MiddleCenter)
    {
        label.Font = World.Current.Get<Lettering>().Bold;
        label.Style = Lettering.Shadow;
        label.Tracking = 0.07f;
        label.Wraps = false;
        return Kit.Text(label, rect, size, Palette.Quiet, alignment);
    }

    /// <summary>Fades the foot of a picture into the plate.</summary>
    public static SceneObject FadeIntoPlate(RectPlacement rect) => Blend(rect, Palette.Panel, ((Color)Palette.Panel) with { A = 0 });

    /// <summary>A rectangle whose colour changes from its lower to its upper edge.</summary>
    public static SceneObject Blend(RectPlacement rect, Color bottom, Color top, float cornerRadius = 0)
    {
        var gradient = new UIGradient
        {
            normalised = true,
            m_ColourGradient = new Gradient([new ColorKey(0, bottom), new(1, top)], [new AlphaKey(0, bottom.A), new(1, top.A)]),
        };
        return new("Blend")
        {
            Rect = rect,
            Components = [new CoverImage { CornerRadius = cornerRadius, ReceivesPointer = false }, gradient],
        };
    }

    /// <summary>Shows a text in capitals, or hides its label if there is none.</summary>
    public static void ShowInCapitals(this Label label, string? text)
    {
        label.Text = text?.ToUpperInvariant() ?? "";
        label.Object.IsActive = text is not null;
    }
}
