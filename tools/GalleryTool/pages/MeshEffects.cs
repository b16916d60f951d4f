/*
 * Shows effects that rework the vertices of text and images: shadows, gradients, curves, colour
 * changes and perspective warps. Build draws the warped panels through a camera of its own, and
 * puts the texts, the shadowed chest and three rows of buttons straight on the page. The small
 * builders below it each pair one graphic with the effects they are handed, so the settings to
 * compare stand together in Build and Buttons. The page has no Visit of its own and relies on the
 * one it inherits.
 */
namespace Gallery;

/// <summary>Effects that change a graphic's vertices: tints, gradients, shadows, curves and warps.</summary>
internal sealed class MeshEffects : Page
{
    protected override bool HasOwnCameras => true;

    public override SceneObject Build()
    {
        // The warps for leaning and opening move corners only in depth, which shows only under a
        // camera with perspective. A flat view would draw those panels unchanged.
        var camera = new Camera
        {
            MatchesPixels = true,
            FieldOfView = 40,
            Background = Palette.Panel,
        };
        // The middle key sits at 0.45, a little below halfway, so the pale end gets slightly more
        // of the range than the dark one.
        var gold = new Gradient([
            new ColorKey(0, Color32.Parse("#B87C30")),
            new ColorKey(0.45f, Color32.Parse("#F0C868")),
            new ColorKey(1, Color32.Parse("#FFFBE0")),
        ]);
        return new("Mesh effects")
        {
            Components =
            [
                ExtraRoot.WithCamera(
                    "Space",
                    camera,
                    Warped("Leans back", -440, new() { TopDelta = new(0, 0, 160) }),
                    Warped("Opens like a door", -150, new() { RightDelta = new(0, 0, 220) }),
                    Warped("Twisted", 140, new() { TopDelta = new(50, 0, 0), BottomDelta = new(-50, 0, 0) }),
                    Warped("As it was", 430, new())
                ),
            ],
            Children =
            [
                Text(
                    "Duskmire",
                    80,
                    40,
                    20,
                    420,
                    new UIShadow3D { effectDistance = new(0, -5, 0), effectColor = new(0, 0, 0, 0.8f) },
                    new UIGradient { normalised = true, m_ColourGradient = gold }
                ),
                Text(
                    "Letter by letter",
                    40,
                    40,
                    130,
                    420,
                    new UIGradient { m_ColourGradient = Gradient.Between(Color32.Parse("#E05C94"), Color32.Parse("#FFD0E4")) }
                ),
                Text(
                    "From left to right",
                    40,
                    40,
                    190,
                    420,
                    new UIGradient
                    {
                        normalised = true,
                        gradientDir = UIGradient.GradientDir.Horizontal,
                        m_ColourGradient = Gradient.Between(Color32.Parse("#8C7CFF"), Color32.Parse("#54C8F0")),
                    }
                ),
                Text(
                    "Bent over a bridge",
                    40,
                    500,
                    40,
                    360,
                    new UICurveText { m_TextCurve = new Curve(new CurveKey(0, 0, 4, 4), new CurveKey(1, 0, -4, -4)), m_curveScale = 40 }
                ),
                Text(
                    "On a wave",
                    40,
                    500,
                    150,
                    360,
                    new UICurveText
                    {
                        m_TextCurve = new Curve(new CurveKey(0, 0), new CurveKey(0.33f, 1), new CurveKey(0.66f, -0.5f), new CurveKey(1, 0)),
                        m_curveScale = 20,
                    }
                ),
                Shadowed(920, 40),
                .. Buttons(),
            ],
        };
    }

    /// <summary>In the colours of all orders, multiplied above and added below, and under a light that doubles at each step.</summary>
    private static IEnumerable<SceneObject> Buttons()
    {
        // Orders count from 1, and the number serves both as the index of the colour and as the
        // column. Each round yields one button for each of the three rows, at 265, 335 and 405
        // from the top.
        for (var order = 1; order <= 6; order++)
        {
            var colour = OrderColours.Instance[order];
            yield return Button(order, 265, Color.White, new() { Colour = colour });
            yield return Button(
                order,
                335,
                Palette.Quiet,
                new()
                {
                    Colour = colour,
                    Subtractivity = 0.6f,
                    Bias = 0.5f,
                }
            );
            // Bias runs from 0 to 5. With a doubling at each step, the light on the last button is
            // 2 * 2 * 2 * 2 * 2 = 32 times that on the first. The dark base colour leaves room for
            // the steps to be seen.
            yield return Button(order, 405, Palette.Table, new() { Bias = order - 1 });
        }
    }

    /// <summary>
    /// Columns count from 1 and stand 202 apart, which leaves 22 between buttons 180 wide. Column 6
    /// starts at 40 + 5 * 202 = 1050. The caller gives y as a distance down from the top, and it is
    /// negated here.
    /// </summary>
    private static SceneObject Button(int column, float y, Color color, UIColour colour) =>
        new("Button")
        {
            Rect = At(0, 1, 180, 62, 40 + (column - 1) * 202, -y),
            Components = [new Image(UISprites["button-slate"]) { Style = ImageStyle.Sliced, Color = color }, colour],
        };

    /// <summary>
    /// The shadow is set far to the right and down, by 24 and 18, so that it stands clear of the
    /// chest's outline.
    /// </summary>
    private static SceneObject Shadowed(float x, float y) =>
        new("Shadowed")
        {
            Rect = At(0, 1, 140, 160, x, -y),
            Components =
            [
                new Image(UISprites["chest-grand"]) { KeepsAspect = true },
                new UIShadow3D { effectDistance = new(24, -18, 0), effectColor = new(0.1f, 0.08f, 0.2f, 0.8f) },
            ],
        };

    /// <summary>
    /// The panel and its title are separate graphics, and an effect changes only the vertices of
    /// the graphic it sits with. Both therefore need a warp with the same settings. The callers
    /// space the panels 290 apart, 70 more than their width, and pass one empty warp for
    /// comparison.
    /// </summary>
    private static SceneObject Warped(string title, float x, UIPerspectiveWarp warp) =>
        new(title)
        {
            Rect = Center(220, 130, x, -250),
            Components = [new Image(UISprites["panel"]) { Style = ImageStyle.Sliced }, warp],
            Children =
            [
                new("Title")
                {
                    Components =
                    [
                        new Label(title)
                        {
                            Size = 24,
                            Font = Lettering.Titles,
                            Color = Palette.Cream,
                            Alignment = TextAlignment.MiddleCenter,
                        },
                        Same(warp),
                    ],
                },
            ],
        };

    /// <summary>
    /// Makes a second component with equal settings, since one instance cannot belong to two
    /// objects. It copies the four deltas by name: any other property set on a warp must be added
    /// here, or the title would bend differently from its panel.
    /// </summary>
    private static UIPerspectiveWarp Same(UIPerspectiveWarp warp) =>
        new()
        {
            TopDelta = warp.TopDelta,
            BottomDelta = warp.BottomDelta,
            LeftDelta = warp.LeftDelta,
            RightDelta = warp.RightDelta,
        };

    /// <summary>
    /// Needs at least one effect, because the colour is chosen by the first, and an empty list
    /// would throw there. The effects follow the label in the order given. The height is 1.3 times
    /// the letter size, so text of size 80 gets a box of 104.
    /// </summary>
    private static SceneObject Text(string text, float size, float x, float y, float width, params MeshEffect[] effects) =>
        new(text)
        {
            Rect = At(0, 1, width, size * 1.3f, x, -y),
            Components =
            [
                new Label(text)
                {
                    // A gradient tints the colour already there, so those texts start out white to
                    // show it unchanged. Curves leave the colour alone and get cream. "Duskmire"
                    // has its shadow first and its gradient second, which still selects white.
                    Color = effects[0] is UICurveText ? Palette.Cream : Color.White,
                    Size = size,
                    Font = Lettering.Titles,
                    Wraps = false,
                    Alignment = TextAlignment.MiddleCenter,
                },
                .. effects,
            ],
        };
}
