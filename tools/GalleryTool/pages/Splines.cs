/*
 * Shows strips drawn along splines, around circles and as shaped or sheared pictures, with a
 * burning fuse across the top. Two paths are shared: road carries the cord, the burnt part and the
 * spark, and leaf carries the three strips in the first places of the grid. Build places them all,
 * with Show making the labelled cells. Once started, the Burning component runs an endless
 * coroutine that moves the fill and the spark together, and Visit waits until the fuse is partly
 * burnt before it takes its picture.
 */
namespace Gallery;

/// <summary>Spline sprites: along a path, in a ring, between curves, and slanted.</summary>
internal sealed class Splines : Page
{
    /// <summary>
    /// Seconds for one run of the fuse. Visit derives its waiting time from it, so the picture
    /// keeps its moment when this changes.
    /// </summary>
    private const float BurningTime = 4;

    /// <summary>
    /// Used both for the burnt part of the fuse, along a path, and for the ring.
    /// </summary>
    private static readonly Gradient Fire = new([
        new ColorKey(0, Color32.Parse("#FFF6C8")),
        new ColorKey(0.4f, Color32.Parse("#F0A030")),
        new ColorKey(1, Color32.Parse("#A02010")),
    ]);

    /// <summary>
    /// The points are measured from the middle of the fuse's area. They reach from -560 to 560,
    /// which leaves 40 free at each end of its width of 1200.
    /// </summary>
    private readonly UISpline road = new()
    {
        m_Is2D = true,
        m_isBaked = true,
        m_SplinePointArray = new(
            new(new(-560, -40, 0)),
            new(new(-300, 50, 0)),
            new(new(-60, -50, 0)),
            new(new(160, 40, 0)),
            new(new(380, -40, 0)),
            new(new(560, 30, 0))
        ),
    };

    /// <summary>
    /// Four points around the middle. Because the path loops, the last joins the first, so no point
    /// has to be repeated to close it.
    /// </summary>
    private readonly UISpline leaf = new()
    {
        m_Is2D = true,
        m_isBaked = true,
        m_IsLooping = true,
        m_SplinePointArray = new(new(new(0, 70, 0)), new(new(80, 0, 0)), new(new(0, -70, 0)), new(new(-80, 0, 0))),
    };

    public override SceneObject Build()
    {
        // Kept in a variable because it is both drawn in the tree and driven by Burning, which
        // sets its fill.
        var burnt = new UISplineSprite
        {
            splinePath = road,
            height = 7,
            divisions = 160,
            UseGradient = true,
            Gradient = Fire,
        };
        // Centred in the fuse's area, so a position on the path can be used directly as its
        // offset.
        var spark = new SceneObject("Spark") { Rect = Center(56, 56), Components = [new Image(UISprites["fuse-spark"])] };
        // One sprite shared by all the cells that bend, shape, shear or crop a picture, which
        // makes their effects easy to compare.
        var art = new Sprite(Art(1001));
        // The paths are components too, but draw no cell of their own, so they live on a separate
        // root and the strips only refer to them. Some cells depend on matching numbers: Stroke
        // starts at 0.15 and is 0.7 wide, so it ends at 0.85, and its scale curve falls to zero at
        // just those two places. Ring fills 0.7 of 360 degrees, which is 252.
        return new("Splines")
        {
            Components =
            [
                new Image { Color = Palette.Panel },
                new ExtraRoot(new("Paths") { Components = [road, leaf] }),
                new Burning(burnt, spark.Rect, road),
            ],
            Children =
            [
                new("Fuse")
                {
                    // The height of 180 from y -30 ends at -210, above the first row of cells at
                    // -240.
                    Rect = At(0.5f, 1, 1200, 180, 0, -30),
                    Children =
                    [
                        new("Cord")
                        {
                            Components =
                            [
                                new UISplineSprite
                                {
                                    // The same path and number of divisions as the burnt strip, so
                                    // the two bend alike. The burnt strip is 7 high against 17
                                    // here, which leaves 5 of the cord visible on either side.
                                    splinePath = road,
                                    height = 17,
                                    divisions = 160,
                                    UseGradient = true,
                                    Gradient = Gradient.Between(Palette.TableLight, Palette.Table),
                                },
                            ],
                        },
                        new("Burnt") { Components = [burnt] },
                        spark,
                    ],
                },
                Show(
                    "Closed",
                    0,
                    1,
                    new UISplineSprite
                    {
                        splinePath = leaf,
                        height = 26,
                        UseGradient = true,
                        NormalisedGradient = true,
                        Gradient = Gradient.Between(Color32.Parse("#8CE07C"), Color32.Parse("#1C5A2C")),
                    }
                ),
                Show(
                    "Stroke",
                    1,
                    1,
                    new UISplineSprite
                    {
                        splinePath = leaf,
                        splinePos = 0.15f,
                        width = 0.7f,
                        height = 36,
                        useScaleCurve = true,
                        scaleCurve = new Curve(new CurveKey(0.15f, 0), new CurveKey(0.5f, 1), new CurveKey(0.85f, 0)),
                        Color = Palette.Cream,
                    }
                ),
                Show(
                    "Tiled",
                    2,
                    1,
                    new UISplineSprite
                    {
                        sprite = UISprites["star"],
                        splinePath = leaf,
                        height = 34,
                        divisions = 96,
                        TiledX = true,
                        tileDivisions = 8,
                    }
                ),
                Show(
                    "Ring",
                    3,
                    1,
                    new UISplineSprite
                    {
                        Spritetype = UISplineSprite.SpriteType.Circle,
                        Radius = 70,
                        thickness = 16,
                        Angle = 360,
                        fillAmount = 0.7f,
                        UseGradient = true,
                        NormalisedGradient = true,
                        Gradient = Fire,
                    }
                ),
                Show(
                    "Cut out",
                    4,
                    1,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Circle,
                        type = UISplineSprite.UVType.XYMapped,
                        RadiusBoundsX = true,
                        thickness = 50,
                        Angle = 360,
                    }
                ),
                Show(
                    "Bent",
                    5,
                    1,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Circle,
                        Radius = 75,
                        thickness = 60,
                        Angle = 240,
                        AngleOffset = 240,
                        flipY = true,
                    }
                ),
                Show("Plain", 0, 2, new UISplineSprite { sprite = art, Spritetype = UISplineSprite.SpriteType.Shaped }),
                Show(
                    "Shaped",
                    1,
                    2,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Shaped,
                        useShapeCurve = true,
                        shapeCurve = new Curve(new CurveKey(0, 0.3f), new CurveKey(0.5f, 1), new CurveKey(1, 0.3f)),
                    }
                ),
                Show(
                    "Waving",
                    2,
                    2,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Shaped,
                        useOffsetCurve = true,
                        offsetCurve = new Curve(
                            new CurveKey(0, 0),
                            new CurveKey(0.3f, 0.12f),
                            new CurveKey(0.7f, -0.12f),
                            new CurveKey(1, 0)
                        ),
                    }
                ),
                Show(
                    "Sheared",
                    3,
                    2,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Sheared,
                        xShear = 0.3f,
                    }
                ),
                Show(
                    "Window",
                    4,
                    2,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Shaped,
                        type = UISplineSprite.UVType.WindowedXY,
                        windowX = 0.5f,
                        windowY = 0.6f,
                        windowZoomX = 2,
                        windowZoomY = 2,
                    }
                ),
                Show(
                    "Turned",
                    5,
                    2,
                    new UISplineSprite
                    {
                        sprite = art,
                        Spritetype = UISplineSprite.SpriteType.Shaped,
                        rot90 = true,
                        flipX = true,
                    }
                ),
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        // 0.6 of 4 seconds is 2.4, well inside the first run, so both burnt and unburnt cord are
        // in the picture.
        visitor.Wait(BurningTime * 0.6);
        visitor.TakePicture();
    }

    /// <summary>
    /// Row 0 is taken up by the fuse, so cells use rows 1 and 2. Columns stand 204 apart and are
    /// 180 wide; column 5 starts at 1060 and ends at 1240.
    /// </summary>
    private static SceneObject Show(string title, int column, int row, UISplineSprite strip) =>
        new(title)
        {
            Rect = At(0, 1, 180, 220, 40 + 204 * column, -240 * row),
            Children = [new("Strip") { Rect = Center(150, 150, y: 20), Components = [strip] }, Kit.Text(title, Bottom(24))],
        };

    /// <summary>Fills the strip along its path in a loop, with a spark at its tip.</summary>
    private sealed class Burning(UISplineSprite strip, RectPlacement spark, UISpline path) : Component
    {
        protected override void OnStarted() => Run(Burn());

        /// <summary>
        /// Has no end of its own: when one run is over, the next begins from the start of the path.
        /// </summary>
        private IEnumerator<Wait?> Burn()
        {
            while (true)
            {
                // Steps the tween by hand and passes on each of its waits, so control returns to
                // the scheduler between steps. Without the yield the outer loop would never give
                // control back. Show here is the method of this class, which hides the page's
                // method of the same name.
                for (var steps = Tween.Over(BurningTime, Show); steps.MoveNext(); )
                    yield return steps.Current;
            }
        }

        /// <summary>
        /// Uses one value for both the fill and the place on the path. The spark stays at the tip
        /// only as long as the strip and GetPosition measure the path in the same way.
        /// </summary>
        private void Show(float part)
        {
            strip.fillAmount = part;
            // Dropping the depth loses nothing, as the points of the road all have a z of 0.
            spark.AnchoredPosition = path.GetPosition(part).ToVector2();
        }
    }
}
