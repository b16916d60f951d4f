/// <summary>Soft darkness and light to lay between a picture and what must be read on it. None of it takes the pointer.</summary>
public static class Shades
{
    private const float RayDegreesPerSecond = 4;

    public enum Side
    {
        Left,
        Right,
        Top,
        Bottom,
    }

    /// <summary>Darkness that is strongest at one side and fades out towards the other.</summary>
    public static SceneObject Edge(RectPlacement rect, Side side, float alpha)
    {
        var startsDark = side is Side.Left or Side.Bottom;
        var gradient = new UIGradient
        {
            normalised = true,
            gradientDir = side is Side.Left or Side.Right ? UIGradient.GradientDir.Horizontal : UIGradient.GradientDir.Vertical,
            m_ColourGradient = new Gradient(
                [new ColorKey(0, Palette.Scrim)],
                [new AlphaKey(0, startsDark ? alpha : 0), new AlphaKey(1, startsDark ? 0 : alpha)]
            ),
        };
        return new("Shade") { Rect = rect, Components = [new Image { ReceivesPointer = false }, gradient] };
    }

    /// <summary>A round patch of darkness.</summary>
    public static SceneObject Spot(RectPlacement rect, float alpha)
    {
        var color = ((Color)Palette.Scrim) with { A = alpha };
        return new("Shade")
        {
            Rect = rect,
            Components = [new Image(World.Current.Get<KitSprites>().Spot) { Color = color, ReceivesPointer = false }],
        };
    }

    /// <summary>Rays of light. They turn slowly, except without a graphics card.</summary>
    public static SceneObject Rays(RectPlacement rect, Color color)
    {
        var rays = Kit.Glow(rect, color);
        rays.Name = "Rays";
        rays.Get<Image>()!.Sprite = World.Current.Get<UISprites>()["rays"];
        if (!World.Current.Get<Screen>().IsSoftwareRendered)
            rays.Add(new Spinner { DegreesPerSecond = RayDegreesPerSecond });
        return rays;
    }
}
