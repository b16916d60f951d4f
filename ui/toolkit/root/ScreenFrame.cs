using System.Numerics;

/// <summary>The skeleton that the screens of the front end share.</summary>
public static class ScreenFrame
{
    public const float TopBarHeight = 66;

    /// <summary>The distance of a screen's contents from the edges and from the top bar.</summary>
    public const float Margin = 20;

    /// <summary>Declares a screen on the standard backdrop. See the other overload.</summary>
    public static SceneObject Create(string name, params SceneObject[] contents) => Create(name, "mire", contents);

    /// <summary>
    /// Declares a screen that fills its canvas. The backdrop covers the whole window. The contents stand in a centred area of
    /// 1280×720, whose top 66 units are left to the top bar, so a layout needs no care for other window shapes.
    /// </summary>
    /// <param name="backdrop">The name of a scene of <see cref="UISprites"/>.</param>
    public static SceneObject Create(string name, string backdrop, params SceneObject[] contents)
    {
        var world = World.Current;
        var picture = Backdrop.Create(world.Get<UISprites>().Scene(backdrop), dim: 0.15f);
        picture.Add(new ScreenBackdrop());
        if (!world.Get<Screen>().IsSoftwareRendered)
            picture.Add(new SceneObject("Fireflies") { Rect = Rects.Fill(), Components = [ParticlePresets.Fireflies(ReferenceSize)] });

        var area = new SceneObject("Contents") { Rect = Rects.Center(UIRoot.Width, UIRoot.Height), Children = contents };
        return new(name) { Rect = Rects.Fill(), Children = [picture, area] };
    }

    /// <summary>
    /// Returns a rectangle as wide as the window, from the top bar down to the end of the contents. It is for a list that scrolls
    /// sideways, on the object that <see cref="Create(string, SceneObject[])"/> returns.
    /// </summary>
    public static RectPlacement FullWidth(float bottomMargin) =>
        Rects.Between(
            new Vector2(0, 0.5f),
            new Vector2(1, 0.5f),
            new Vector2(0, bottomMargin - UIRoot.Height / 2),
            new Vector2(0, UIRoot.Height / 2 - TopBarHeight)
        );

    /// <summary>Declares the strip along the top of the window, with what stands on it.</summary>
    public static SceneObject TopBar(params SceneObject[] contents) =>
        new("Top bar")
        {
            Rect = Rects.Top(TopBarHeight),
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                new("Plate")
                {
                    Rect = Rects.Top(72),
                    Components = [new Image(World.Current.Get<UISprites>()["top-bar"]) { ReceivesPointer = false }],
                },
                .. contents,
            ],
        };

    private static Vector2 ReferenceSize => new(UIRoot.Width, UIRoot.Height);
}
