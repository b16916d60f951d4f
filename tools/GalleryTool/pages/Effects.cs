/*
 * Puts the drawing features that need more than a plain image side by side: masks, partly filled
 * sprites, particles, a line and two extra cameras. Build first fetches the sprites that Part and
 * Picture read from the field, then sets up one camera that paints into a texture and one that
 * shows a tilted board. The painted texture returns twice on the page, once plain and once cut to
 * a circle. Visit lets the particles run for a moment before it takes the picture.
 */
namespace Gallery;

/// <summary>Masks, filled images, particles, a trail, a tilted canvas and a render texture.</summary>
internal sealed class Effects : Page
{
    /// <summary>
    /// Empty until Build sets it, so Part and Picture may be called only after that.
    /// </summary>
    private UISprites sprites = null!;

    protected override bool HasOwnCameras => true;

    public override SceneObject Build()
    {
        sprites = World.Current.Get<UISprites>();
        // Links the two halves of the page: the painter camera has it as its target, and the
        // objects named "Taken" show it. Both show the same live texture, not copies.
        var portrait = new RenderTexture(256, 256);
        var painter = new Camera
        {
            MatchesPixels = true,
            Target = portrait,
            Background = Palette.PanelLight,
        };
        // Has no target, so it draws to the screen rather than into a texture. The field of view
        // gives it perspective, without which the leaning board would only look shorter instead of
        // narrowing towards the top.
        var tilted = new Camera
        {
            MatchesPixels = true,
            FieldOfView = 50,
            Background = Palette.Panel,
        };
        return new("Effects")
        {
            // The overlay of the page would hide what a camera shows, so the page itself has no background.
            Components =
            [
                ExtraRoot.WithCamera("Studio", painter, Picture("chest-grand", Center(220, 220)), Title("Painted", Bottom(50))),
                ExtraRoot.WithCamera(
                    "Table",
                    tilted,
                    new SceneObject("Board")
                    {
                        Rect = Leaning(),
                        Components = [new Image(sprites["panel"]) { Style = ImageStyle.Sliced }],
                        Children = [Title("A table that leans back", Fill())],
                    }
                ),
            ],
            Children =
            [
                new("Taken") { Rect = At(0, 1, 200, 200, 40, -40), Components = [new RawImage(portrait)] },
                new("Round")
                {
                    Rect = At(0, 1, 200, 200, 280, -40),
                    Components = [new Image(sprites["button-round"]), new ShapeMask()],
                    Children =
                    [
                        new("Taken") { Rect = Fill(-20), Components = [new RawImage(portrait)] },
                        new("Band") { Rect = Bottom(50), Components = [new Image { Color = new Color(0, 0, 0, 0.6f) }] },
                    ],
                },
                Part("Clock", FillDirection.Clockwise, 0.7f, 520),
                Part("Rising", FillDirection.Up, 0.5f, 680),
                new("Window")
                {
                    Rect = At(0, 1, 240, 160, 840, -60),
                    Components = [new Image { Color = Palette.PanelLight }, new RectMask { Margin = -10 }],
                    Children =
                    [
                        Picture("chest-mega", Center(300, 300)),
                        new("Faded")
                        {
                            Rect = Bottom(60),
                            Components = [new CanvasGroup { Alpha = 0.4f }, new Image { Color = Color.Red }],
                            Children = [Title("Faded", Fill())],
                        },
                    ],
                },
                new("Fire")
                {
                    Rect = At(0, 0, 0, 0, 200, 140),
                    Components =
                    [
                        new Particles
                        {
                            // At 60 sparks a second that live 0.9 seconds on average, about 54 are
                            // in the air once the fire has settled. Gravity takes at most 90 * 1.2
                            // = 108 from the speed of a spark, so even the slowest, starting
                            // straight up at 120, still climbs when it ends. Added blending makes
                            // crowded sparks brighter, and the falling alpha lets each fade out
                            // instead of vanishing.
                            Sprite = sprites["fuse-spark"],
                            Loops = true,
                            Rate = 60,
                            Lifetime = (0.6f, 1.2f),
                            Speed = (120, 260),
                            Direction = (70, 110),
                            Area = new Vector2(40, 6),
                            Size = (20, 44),
                            Spin = (-200, 200),
                            Gravity = new Vector3(0, -90, 0),
                            Material = new Material(Shader.Default) { Blend = Blend.Add },
                            Colors = new Gradient(
                                [new ColorKey(0, Color.White), new ColorKey(1, new Color(1, 0.3f, 0.1f))],
                                [new AlphaKey(0, 1), new AlphaKey(1, 0)]
                            ),
                        },
                    ],
                },
                new("Trail") { Rect = At(0, 0, 0, 0, 400, 120), Components = [Trail()] },
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        // Sparks live for at most 1.2 seconds, so after one second the fire is close to its full
        // height.
        visitor.Wait(1);
        visitor.TakePicture();
    }

    /// <summary>
    /// The rotation is set after At, which takes only anchor, size and position.
    /// </summary>
    private static RectPlacement Leaning()
    {
        var rect = At(1, 0, 420, 260, -80, 70);
        // The angle is in radians: 0.9 is about 52 degrees around the horizontal axis.
        rect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.9f);
        return rect;
    }

    /// <summary>
    /// Works out the whole line at once, as fixed points relative to its object. Nothing moves it
    /// afterwards. The alpha keys fade it in from nothing at the first point to full at the last.
    /// </summary>
    private static Line Trail()
    {
        var line = new Line
        {
            Width = 14,
            Colors = new Gradient([new ColorKey(0, Color32.Parse("#F0C868"))], [new AlphaKey(0, 0), new AlphaKey(1, 1)]),
        };
        // Gives 41 points, from x = 0 to 280. The angle ends at 40 * 0.15 = 6, just short of a
        // full wave of about 6.28, and the added i lifts the line slowly. At i = 10 the height is
        // about 90 + 10 = 100, and at i = 40 about -25 + 40 = 15.
        for (var i = 0; i <= 40; i++)
            line.Points.Add(new Vector3(i * 7, MathF.Sin(i * 0.15f) * 90 + i, 0));
        return line;
    }

    /// <summary>
    /// Only x varies between the parts: they are 140 wide and placed at 520 and 680, which leaves
    /// 20 between them.
    /// </summary>
    private SceneObject Part(string name, FillDirection fill, float amount, float x) =>
        new(name)
        {
            Rect = At(0, 1, 140, 140, x, -70),
            Components =
            [
                new Image(sprites["chest"])
                {
                    // The direction and amount below count only in this style. With 0.7, three
                    // tenths of the sprite stay undrawn.
                    Style = ImageStyle.Filled,
                    Fill = fill,
                    FillAmount = amount,
                    KeepsAspect = true,
                },
            ],
        };

    /// <summary>
    /// Reads the sprites field and so cannot be static, unlike Title, which looks up its font in
    /// the current world. The aspect is kept, so the sprite may fill less than the given rect.
    /// </summary>
    private SceneObject Picture(string name, RectPlacement rect) =>
        new(name) { Rect = rect, Components = [new Image(sprites[name]) { KeepsAspect = true }] };

    private static SceneObject Title(string text, RectPlacement rect) =>
        new(text)
        {
            Rect = rect,
            Components =
            [
                new Label(text)
                {
                    Font = World.Current.Get<Lettering>().Titles,
                    Size = 30,
                    Color = Palette.Cream,
                    Alignment = TextAlignment.MiddleCenter,
                },
            ],
        };
}
