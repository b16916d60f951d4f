/*
 * Checks the vertices, UVs and colours that UISplineSprite produces for strips along a path, rings
 * and shaped or sheared rectangles. The geometry tests put the sprite on a Page and read it back
 * through Places, which steps the page first, so a changed property shows in the next call. The
 * UV, tiling and gradient tests take vertices straight from GraphicMesh.VerticesOf without a page.
 * The expected lists rely on four vertices per quad, two at its start and then two at its end,
 * with vertices 0 and 3 on the same edge.
 */
using System.Numerics;
using static UISplineSprite;

public class SplineSpriteTests
{
    private static readonly Sprite Picture = new(new PixelTexture(100, 100));

    [Fact]
    public void AStripFollowsItsPathAsFarAsItIsFilled()
    {
        var strip = new UISplineSprite
        {
            divisions = 2,
            height = 10,
            yOffset = 3,
            fillAmount = 0.5f,
        };
        // Half of the 80 long path is filled, so two divisions give quads of 20. The yOffset of 3
        // moves the centre line to x = -3, and half the height on either side gives the edges 2
        // and -8.
        using var page = Along(strip, new(new(0, 0, 0), SplinePoint.MType.Linear), new(new(0, 80, 0), SplinePoint.MType.Linear));
        Places(page).ShouldBe([new(2, 0), new(-8, 0), new(-8, 20), new(2, 20), new(2, 20), new(-8, 20), new(-8, 40), new(2, 40)]);

        strip.usePixelWidth = true;
        // With a pixel width the strip has a fixed length of 20 from splinePos: 0.5 * 80 + 20 =
        // 60. From 0.9 it would reach 92, so it is cut off at 80.
        strip.PixelWidth = 20;
        strip.fillAmount = 1;
        strip.splinePos = 0.5f;
        Places(page)[^1].ShouldBe(new(2, 60));
        strip.splinePos = 0.9f;
        Places(page)[^1].ShouldBe(new(2, 80)); // where the path ends

        // Moving a point has to be followed by Refresh. The strip hears of it because Along lists
        // its object in the path's m_SplineModifiedCallbacks.
        strip.splinePath!.m_SplinePointArray.m_Points[1].m_Position.Y = 40;
        strip.splinePath.Refresh(true);
        Places(page)[^1].ShouldBe(new(2, 40));
        strip.splinePath.SetDirty();
        // A path that was made dirty and not refreshed gives the strip nothing to follow, so it
        // draws no vertices instead of its old ones.
        strip.SetSplineDirty();
        Places(page).ShouldBeEmpty();
    }

    /// <summary>
    /// The last quad ends on the vertices that the first one starts with. The pairs are compared
    /// crosswise because a quad lists its end edges in the opposite order to its start edges.
    /// </summary>
    [Fact]
    public void AClosedBandHasNoSeam()
    {
        var strip = new UISplineSprite { height = 10 };
        using var page = Along(strip, new(new(0, 0, 0)), new(new(50, 50, 0)), new(new(90, 10, 0)), new(new(40, -40, 0)));
        strip.splinePath!.m_IsLooping = true;
        strip.splinePath.Refresh(true);
        (Places(page)[^1], Places(page)[^2]).ShouldBe((Places(page)[0], Places(page)[1]));
    }

    [Fact]
    public void ARingStartsAtTheTopAndRunsClockwise()
    {
        var ring = new UISplineSprite
        {
            Spritetype = SpriteType.Circle,
            Radius = 10,
            thickness = 4,
            Angle = 360,
            fillAmount = 0.25f,
            divisions = 1,
        };
        // A quarter of 360 degrees in one division goes from the top to the right. The outer edge
        // is at radius 10 and the inner at 10 - 4 = 6. The centre of the page, 200 and 150, is
        // subtracted.
        using var page = new Page(new SceneObject { Rect = Rects.Center(100, 40), Components = [ring] });
        Places(page, 200, 150).ShouldBe([new(0, 10), new(0, 6), new(6, 0), new(10, 0)]);

        ring.RadiusBoundsX = true;
        // The step at zero size checks that the ratio of thickness to radius outlives a radius of
        // zero. At a width of 100 the radius is 50 and the thickness 50 * 4 / 10 = 20, which puts
        // the inner edge at 30.
        ring.Rect.Size = Vector2.Zero;
        page.Step();
        ring.Rect.Size = new Vector2(100, 100);
        Places(page, 200, 150).ShouldBe([new(0, 50), new(0, 30), new(30, 0), new(50, 0)]); // as thick as before, for its size
    }

    [Fact]
    public void CurvesAndASlantShapeTheRectangle()
    {
        var strip = new UISplineSprite
        {
            Spritetype = SpriteType.Shaped,
            divisions = 1,
            useShapeCurve = true,
            shapeCurve = Curve.Linear(0, 0, 1, 1),
            useOffsetCurve = true,
            offsetCurve = Curve.Linear(0, 0, 1, 1),
        };
        using var page = new Page(new SceneObject { Rect = Rects.Center(100, 40), Components = [strip] });
        // Both curves run from 0 to 1. The height grows from 0 to 40 while the centre rises from 0
        // to 40, one full rectangle height, so the right end spans 20 to 60.
        Places(page, 200, 150).ShouldBe([new(-50, 0), new(-50, 0), new(50, 60), new(50, 20)]);
        strip.Spritetype = SpriteType.Sheared;
        strip.xShear = 0.5f;
        // The top edge lies 0.5 * 40 = 20 to the left of the bottom edge, and both stay 100 wide.
        // The curves are still switched on but do not shape a sheared sprite.
        Places(page, 200, 150).ShouldBe([new(-40.5f, -20), new(-60.5f, 20), new(39.5f, 20), new(59.5f, -20)]);
    }

    [Theory]
    [InlineData("whole", 0, 0, 1, 1)]
    [InlineData("half", 0, 0, 0.5f, 1)]
    [InlineData("half from the right", 1, 0, 0.5f, 1)]
    [InlineData("third cell", 0.25f, 0.5f, 0.375f, 1)]
    [InlineData("third cell from the right", 0.625f, 0.5f, 0.75f, 1)]
    [InlineData("turned", 1, 0, 0, 1)]
    public void FillAndFlipChooseTheUVRange(string part, float startX, float startY, float endX, float endY)
    {
        var strip = new UISplineSprite
        {
            sprite = Picture,
            Spritetype = SpriteType.Shaped,
            divisions = 1,
        };
        if (part.StartsWith("half"))
            strip.fillAmount = 0.5f;
        if (part == "half from the right")
            strip.flipX = true;
        if (part.StartsWith("third"))
        {
            // Zooming by 8 makes a window 1/8 wide, and a windowX of 0.4 on 7 grid steps is 2.8,
            // which falls in cell 2: U runs from 2/8 to 3/8. Inverted, it is cell 7 - 2 = 5, from
            // 5/8 to 6/8.
            strip.type = UVType.WindowedXY;
            strip.windowZoomX = 8;
            strip.windowZoomY = 2;
            strip.gridType = GridType.GridX;
            strip.gridX = 7;
            strip.windowX = 0.4f;
        }
        if (part == "third cell from the right")
            strip.invertX = true;
        if (part == "turned")
            strip.rot90 = true;
        var vertices = GraphicMesh.VerticesOf(strip);
        // Vertices 0 and 2 are opposite corners of the single quad, so together they give the
        // whole UV range and its direction.
        vertices[0].Uv0.ShouldBe(new(startX, startY));
        vertices[2].Uv0.ShouldBe(new(endX, endY));
    }

    [Fact]
    public void ATiledStripRepeatsThePicture()
    {
        var vertices = GraphicMesh.VerticesOf(
            new UISplineSprite
            {
                sprite = Picture,
                Spritetype = SpriteType.Shaped,
                divisions = 8,
                TiledX = true,
                tileDivisions = 2,
            }
        );
        // Places 0 and 3 are the start and end of one edge of a quad. With two divisions to a
        // tile, eight divisions show the picture four times, and U can jump from 1 to 0 because
        // neighbouring quads have their own vertices.
        vertices
            .Where(static (_, place) => place % 4 is 0 or 3)
            .Select(static vertex => vertex.Uv0.X)
            .ShouldBe([0, 0.5f, 0.5f, 1, 0, 0.5f, 0.5f, 1, 0, 0.5f, 0.5f, 1, 0, 0.5f, 0.5f, 1]);
    }

    [Fact]
    public void AGradientRunsOverEachQuadOrTheRectangle()
    {
        var strip = new UISplineSprite
        {
            Spritetype = SpriteType.Shaped,
            divisions = 2,
            UseGradient = true,
            Gradient = Gradient.Between(Color.Black, Color.White),
            GradientDirection = GradientDir.Horizontal,
            Color = Color.Red,
        };
        // Without NormalisedGradient the gradient starts again in each quad; with it, the two
        // quads share one run and meet at the middle value, 128.
        Reds(strip).ShouldBe([0, 0, 255, 255, 0, 0, 255, 255]);
        strip = new UISplineSprite
        {
            Spritetype = SpriteType.Shaped,
            divisions = 2,
            UseGradient = true,
            Gradient = strip.Gradient,
            GradientDirection = GradientDir.Horizontal,
            NormalisedGradient = true,
        };
        Reds(strip).ShouldBe([0, 0, 128, 128, 128, 128, 255, 255]);

        static IEnumerable<int> Reds(UISplineSprite strip) => GraphicMesh.VerticesOf(strip).Select(static vertex => (int)vertex.Color.R);
    }

    /// <summary>A strip at the origin of the world, on a path there.</summary>
    private static Page Along(UISplineSprite strip, params SplinePoint[] points)
    {
        // A rectangle without size at the origin makes the path's coordinates equal to the vertex
        // positions, so Places needs no offset here.
        var page = new Page(new SceneObject { Rect = Rects.At(0, 0, 0, 0), Components = [strip] });
        strip.splinePath = new UISpline
        {
            m_Is2D = true,
            m_SplinePointArray = new(points),
            m_SplineModifiedCallbacks = [strip.Object],
        };
        page.World.Add(new SceneObject { Components = [strip.splinePath] });
        return page;
    }

    /// <summary>
    /// Steps the page so that pending changes reach the mesh, then returns positions relative to x
    /// and y. Rounding to two decimals lets the tests compare them exactly.
    /// </summary>
    private static Vector2[] Places(Page page, float x = 0, float y = 0)
    {
        page.Step();
        return
        [
            .. page
                .Renderer.List!.Vertices.ToArray()
                .Select(vertex => new Vector2(MathF.Round(vertex.Position.X - x, 2), MathF.Round(vertex.Position.Y - y, 2))),
        ];
    }
}
