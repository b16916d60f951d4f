/*
 * Checks what the mesh effects do to the corners of a graphic of 100 by 40 units. Most tests hand
 * a graphic and its effects to GraphicMesh.VerticesOf, which draws one frame and returns the
 * vertices relative to the centre, so an unchanged corner lies at 50 or -50 across and 20 or -20
 * up. The warp test builds its own page, because it needs a camera and has to compare two frames.
 */
using System.Numerics;

public class MeshEffectTests
{
    /// <summary>
    /// In the third row 0x80 times 0x80 is 128 * 128 / 255, about 64 or 0x40. In the last row the
    /// light doubles 191 to 382, which is 127 more than red can show; half of that, about 63, is
    /// added to each of the others: 128 + 63 = 191 or 0xBF.
    /// </summary>
    [Theory]
    [InlineData("#C0804060", "#FFFFFF", 0, 0, "#C0804060")]
    [InlineData("#FFFFFF", "#FF8080", 1, 0, "#FF8080")]
    [InlineData("#808080", "#FF8080", 0, 0, "#804040")]
    [InlineData("#BF4040", "#FFFFFF", 0, 1, "#FFBFBF")] // twice the light: what red cannot show lifts the others
    public void ATintMultipliesAddsAndExposes(string before, string tint, float subtractivity, float bias, string after)
    {
        var vertices = GraphicMesh.VerticesOf(
            new Image { Color = Color32.Parse(before) },
            new UIColour
            {
                Colour = Color32.Parse(tint),
                Subtractivity = subtractivity,
                Bias = bias,
            }
        );
        vertices.ShouldAllBe(vertex => IsNear(vertex.Color, Color32.Parse(after)));
    }

    /// <summary>
    /// The flag turns only the vertical gradient round: it starts at the foot with it and at the
    /// top without it. The horizontal one starts at the left either way.
    /// </summary>
    [Theory]
    [InlineData(UIGradient.GradientDir.Vertical, true, "foot")]
    [InlineData(UIGradient.GradientDir.Vertical, false, "top")]
    [InlineData(UIGradient.GradientDir.Horizontal, true, "left")]
    [InlineData(UIGradient.GradientDir.Horizontal, false, "left")]
    public void AGradientStartsAtTheSideOfItsDirection(UIGradient.GradientDir direction, bool normalised, string start)
    {
        var gradient = Gradient.Between(Color.Red, Color.Blue);
        foreach (
            var vertex in GraphicMesh.VerticesOf(
                new Image(),
                new UIGradient
                {
                    gradientDir = direction,
                    normalised = normalised,
                    m_ColourGradient = gradient,
                }
            )
        )
        {
            // An image has vertices only at its corners, so each one sits at an end of the
            // gradient and must have a pure colour, never a blend.
            var isStart = start switch
            {
                "foot" => vertex.Position.Y < 0,
                "top" => vertex.Position.Y > 0,
                _ => vertex.Position.X < 0,
            };
            ((Color)vertex.Color).ShouldBe(isStart ? Color.Red : Color.Blue);
        }
    }

    [Fact]
    public void EachLetterHasItsOwnGradient()
    {
        var vertices = GraphicMesh.VerticesOf(
            new Label("A") { Color = Color.White },
            new UIGradient { m_ColourGradient = Gradient.Between(Color.Red, Color.Blue) }
        );
        // The gradient has to span the height of the letter and not that of the 40 units around
        // it, or its upper corners would be a blend instead of pure blue.
        var top = vertices.Max(static vertex => vertex.Position.Y);
        vertices.ShouldAllBe(vertex => (Color)vertex.Color == (vertex.Position.Y == top ? Color.Blue : Color.Red));
    }

    [Fact]
    public void TheShadowLiesBelowTheGraphic()
    {
        var shadow = new UIShadow3D { effectColor = new Color(1, 0, 0, 0.5f), effectDistance = new Vector3(1000, -1000, 5) };
        // The setter limits the distance across and down to 600 either way, while the depth of 5
        // passes through.
        shadow.effectDistance.ShouldBe(new Vector3(600, -600, 5));
        shadow.effectDistance = new Vector3(3, -4, 0);
        var vertices = GraphicMesh.VerticesOf(new Image { Color = new Color(1, 1, 1, 0.5f) }, shadow);
        // Six vertices for the shadow come before six for the image, so the shadow is drawn first
        // and lies underneath. Its alpha is the product of both: 0.5 * 0.5 * 255 is about 64.
        vertices.Length.ShouldBe(12);
        (vertices[0].Position - vertices[6].Position).ShouldBe(new Vector3(3, -4, 0));
        (vertices[0].Color, vertices[6].Color).ShouldBe((new Color32(255, 0, 0, 64), new Color32(255, 255, 255, 128)));
    }

    [Fact]
    public void ATextFollowsItsCurve()
    {
        var vertices = GraphicMesh.VerticesOf(new Image(), new UICurveText { m_TextCurve = Curve.Linear(0, 0, 1, 1) });
        // The corners run from lower left over upper left and upper right to lower right. The
        // curve starts at 0, which leaves the left edge at -20 and 20, and ends at 1, which lifts
        // the right edge by 32 to 52 and 12.
        vertices.Select(static vertex => vertex.Position.Y).ShouldBe([-20, 20, 52, 12]);
    }

    [Fact]
    public void AWarpKeepsThePivotInItsPlaceOnTheScreen()
    {
        var camera = new Camera { MatchesPixels = true };
        var warp = new UIPerspectiveWarp();
        var image = new SceneObject { Rect = Rects.At(0.5f, 1, 100, 40), Components = [new Image(), warp] };
        using var page = new Page();
        page.World.Add(new SceneObject { Components = [camera] });
        page.World.Add(new SceneObject { Components = [new Canvas { Mode = CanvasMode.Camera, Camera = camera }], Children = [image] });
        page.Step();
        var before = SeenTop();
        warp.TopDelta = new Vector3(0, 0, 50);
        page.Step();
        var after = SeenTop();
        // W is the depth, so the edge has really moved away from the camera, although its place on
        // the screen is the same.
        after.Z.ShouldBeGreaterThan(before.Z + 10);
        (after.X, after.Y).ShouldBe((before.X, before.Y));

        // The middle of the upper edge, which is the pivot, as the camera sees it.
        Vector3 SeenTop()
        {
            // The list is read anew at each call, so the result belongs to the latest step.
            // Vertices 1 and 2 are the upper corners.
            var vertices = page.Renderer.List!.Vertices;
            var seen = Vector4.Transform((vertices[1].Position + vertices[2].Position) / 2, camera.View(400 / 300f));
            return new Vector3(MathF.Round(seen.X / seen.W, 3), MathF.Round(seen.Y / seen.W, 3), seen.W);
        }
    }

    [Fact]
    public void DisabledEffectsChangeNothing()
    {
        var vertices = GraphicMesh.VerticesOf(
            new Image(),
            new UIColour { IsEnabled = false, Colour = Color.Red },
            new UIGradient { IsEnabled = false, m_ColourGradient = Gradient.Between(Color.Red, Color.Blue) },
            new UIShadow3D { IsEnabled = false },
            new UICurveText { IsEnabled = false, m_TextCurve = Curve.Constant(1) }
        );
        // With the shadow at work there would be 12 vertices, as in the test above.
        vertices.Length.ShouldBe(4);
        vertices.ShouldAllBe(static vertex => vertex.Color == new Color32(255, 255, 255) && MathF.Abs(vertex.Position.Y) == 20);
    }

    /// <summary>
    /// Colour channels may be off by one through rounding, but alpha has to match exactly.
    /// </summary>
    private static bool IsNear(Color32 left, Color32 right) =>
        Math.Abs(left.R - right.R) <= 1 && Math.Abs(left.G - right.G) <= 1 && Math.Abs(left.B - right.B) <= 1 && left.A == right.A;
}
