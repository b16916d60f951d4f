/*
 * Checks shapes with slanted sides: where their corners and colours land, which clicks hit them,
 * and how a frame built of five of them fits together and takes a skin. An indent is a fraction of
 * the height, so the same value moves a corner further on a taller shape.
 */
using System.Numerics;

public class TrapeziumTests
{
    [Fact]
    public void CornersAreInsetByAFractionOfTheHeight()
    {
        var shape = new Trapezium
        {
            IndentPercentOfHeightTopLeft = 0.5f,
            IndentPercentOfHeightBottomRight = -0.25f,
            Color = Color.Green,
        };
        // The colours are passed with the lower left before the lower right, while the vertices
        // run round the shape and have the lower right first. Blue therefore comes before black
        // below.
        shape.SetColors(Color.Red, Color.White, Color.Black, Color.Blue);
        var vertices = GraphicMesh.VerticesOf(shape);
        // With a height of 40, the indent of 0.5 moves the upper left corner 20 units inwards,
        // from -50 to -30. The negative one of -0.25 moves the lower right corner 10 units
        // outwards, from 50 to 60.
        vertices
            .Select(static vertex => new Vector2(vertex.Position.X, vertex.Position.Y))
            .ShouldBe([new(-30, 20), new(50, 20), new(60, -20), new(-50, -20)]);
        vertices.Select(static vertex => (Color)vertex.Color).ShouldBe([Color.Red, Color.White, Color.Blue, Color.Black]);
    }

    [Fact]
    public void ClicksLandInsideTheSlantOnly()
    {
        var clicks = 0;
        var button = new SceneObject
        {
            Rect = Rects.Center(100, 40),
            Components = [new Trapezium { IndentPercentOfHeightTopLeft = 1 }, new Button { OnClick = () => clicks++ }],
        };
        using var page = new Page(button);
        foreach (var x in new[] { -32, -28 }) // at half height the shape begins 20 units from the left edge
        {
            page.Press(Page.At(button) + new Vector2(x, 0));
            page.Release(Page.At(button) + new Vector2(x, 0));
        }
        // The slanted edge crosses the middle at -50 + 20 = -30, between the two clicks, so only
        // the one at -28 counts.
        clicks.ShouldBe(1);
    }

    [Theory]
    [InlineData(0.3f, 0.3f)]
    [InlineData(0.3f, -0.2f)]
    [InlineData(-0.4f, -0.2f)]
    public void TheBarsOfAFrameMeetItsEdges(float left, float right)
    {
        var frame = new TrapeziumFrameUI { leftIndent = left, rightIndent = right };
        using var page = new Page(frame.Tree("Frame", Rects.Center(300, 60)));
        page.Step();
        // The size changes after a frame has been drawn, so the bars have to follow the new height
        // and not keep their first indents.
        frame.Rect.Size = new Vector2(200, 100);
        page.Step();

        var ground = Edges(0);
        var rightBar = Edges(1);
        var topBar = Edges(2);
        var leftBar = Edges(3);
        var bottomBar = Edges(4);
        (leftBar.TopLeft, leftBar.BottomLeft).ShouldBe((ground.TopLeft, ground.BottomLeft));
        (rightBar.TopRight, rightBar.BottomRight).ShouldBe((ground.TopRight, ground.BottomRight));
        (topBar.TopLeft, topBar.TopRight).ShouldBe((ground.TopLeft, ground.TopRight));
        (bottomBar.BottomLeft, bottomBar.BottomRight).ShouldBe((ground.BottomLeft, ground.BottomRight));
        (topBar.TopLeft.Y - topBar.BottomLeft.Y).ShouldBe(4, 0.001);
        // The right bar must keep a width of its own and not fold over when the indent is
        // negative.
        rightBar.TopLeft.X.ShouldBeLessThan(rightBar.TopRight.X);

        (Vector2 TopLeft, Vector2 TopRight, Vector2 BottomRight, Vector2 BottomLeft) Edges(int element)
        {
            // Each element is one quad and they are drawn in order, so element 2 owns vertices 8
            // to 11. Another quad ahead of them would shift every index.
            var vertices = page.Renderer.List!.Vertices.Slice(element * 4, 4);
            return (At(vertices[0]), At(vertices[1]), At(vertices[2]), At(vertices[3]));
        }

        // The corners of bars and ground come from different sums, so they are rounded before they
        // are compared for equality.
        static Vector2 At(Vertex vertex) => new(MathF.Round(vertex.Position.X, 2), MathF.Round(vertex.Position.Y, 2));
    }

    [Fact]
    public void TheSameSkinAgainLeavesTheColoursAlone()
    {
        var frame = new TrapeziumFrameUI();
        using var page = new Page(frame.Tree("Frame", Rects.Center(300, 60)));
        frame.ApplySkin(TrapeziumFrameSkin.Named("Leaf"));
        frame.frameElements[0].ColorTopLeft.ShouldBe(TrapeziumFrameSkin.Named("Leaf").backGround[0]);
        // Red marks the element: it survives if the skin is skipped and is overwritten if the skin
        // is applied.
        frame.frameElements[0].SetColor(Color.Red);
        frame.ApplySkin(TrapeziumFrameSkin.Named("Leaf"));
        frame.frameElements[0].ColorTopLeft.ShouldBe(Color.Red);
        frame.ApplySkin(TrapeziumFrameSkin.Named("Ember"));
        frame.frameElements[0].ColorTopLeft.ShouldNotBe(Color.Red);
    }
}
