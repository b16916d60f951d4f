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
            Children = [Kit.Shadow(Fill(-16, -8, -16, -26)), ScreenParts.Shape(Fill(), Palette.Panel, CornerRadius), .. contents, rim],
        };
        if (badge is not null)
            body.Add(badge);
        var tile = Kit.Pressable("Tile", FromTopLeft(0, 0, width, height), button, body);
        var response = tile.Get<PointerResponse>()!;
        response.HoverRise = 6;
        response.PressDepth = 0.02f;
        return tile;
    }

    /// <summary>Fades the foot of a picture into the plate.</summary>
    public static SceneObject FadeIntoPlate(RectPlacement rect) => Blend(rect, Palette.Panel, ((Color)Palette.Panel) with { A = 0 });

    /// <summary>Fades the top of a picture into the plate.</summary>
    public static SceneObject FadeUpIntoPlate(RectPlacement rect) => Blend(rect, ((Color)Palette.Panel) with { A = 0 }, Palette.Panel);

    /// <summary>A rectangle whose colour changes from its lower to its upper edge.</summary>
    public static SceneObject Blend(RectPlacement rect, Color bottom, Color top, float cornerRadius = 0) =>
        ScreenParts.Picture(rect, new CoverImage { CornerRadius = cornerRadius }, ScreenParts.Blend(bottom, top));

    /// <summary>Shows a text in capitals, or hides its label if there is none.</summary>
    public static void ShowInCapitals(this Label label, string? text)
    {
        label.Text = text?.ToUpperInvariant() ?? "";
        label.Object.IsActive = text is not null;
    }
}
