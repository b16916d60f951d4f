/*
 * Lays out a grid of labelled samples, each a graphic paired with one configured UmBongo effect,
 * and scripts a visit that photographs them still, shaken and behind a curtain. Build calls Add
 * once per sample; Add puts each tile in a list whose length decides the next grid place, and the
 * finished list is then spread into the page. The effects and the object that change later are
 * kept in fields during Build, so Visit can only run after it.
 */
namespace Gallery;

/// <summary>The thirteen shaders of <see cref="UmBongo"/>, each on an image or a plain area.</summary>
internal sealed class ShaderEffects : Page
{
    /// <summary>
    /// Both the width of a tile and the step between columns, so neighbours touch without a gap:
    /// five columns starting at x 40 end at 1240.
    /// </summary>
    private const float Tile = 240;

    /// <summary>
    /// Filled by Add while Build runs. Its count is also the index of the next tile, so the order
    /// of the Add calls is the order on the page.
    /// </summary>
    private readonly List<SceneObject> tiles = [];
    /// <summary>
    /// Null until Build assigns it inside an Add call; Visit pulses its brightness.
    /// </summary>
    private UmBongo light = null!;
    private UmBongo curtain = null!;
    private SceneObject shaking = null!;

    public override SceneObject Build()
    {
        var fields = World.Current.Get<DistanceFields>();
        // One distance field shared by the three outline samples. They are drawn at 144 by 189,
        // which is 112 by 157 plus 16 on each side, so the outline has room outside the card's
        // edge.
        var card = fields.Rounded(112, 157, 6, 16);
        // Add places tiles by the list's count, so tiles left from an earlier Build would push the
        // new ones into lower rows and appear on the page twice.
        tiles.Clear();
        Add("Grey", new RawImage(Art(1001)), new() { colour = 0 });
        Add("Dark", new RawImage(Art(1001)), new() { brightness = -0.64f, colour = 0.35f });
        Add("Light", new RawImage(Art(1001)), light = new() { brightness = 0.8f });
        Add(
            "Glint",
            new Image(UISprites["button-play"]),
            new()
            {
                shadertype = UmBongo.ShaderType.Glint,
                glintpos = 0.3f,
                glintsize = 0.6f,
                glintintensity = 0.7f,
            },
            188,
            54
        );
        Add("Card", new RawImage(Art(1002)), new() { shadertype = UmBongo.ShaderType.CardMask });
        Add(
            "Card with glint",
            new RawImage(Art(1002)),
            new()
            {
                shadertype = UmBongo.ShaderType.CardMaskGlint,
                glintpos = -0.4f,
                glintintensity = 0.6f,
            }
        );
        Add(
            "Card not owned",
            new RawImage(Art(1002)),
            new()
            {
                shadertype = UmBongo.ShaderType.CardMaskOverBright,
                colour = 0,
                brightness = -0.4f,
            }
        );
        Add(
            "Field",
            new Image(fields.Rounded(112, 157, 20, 16)) { Color = Palette.Hairline },
            new() { shadertype = UmBongo.ShaderType.SDFShape, shapeoffset = 0.1f },
            144,
            189
        );
        // The last argument makes Add put card 1003 in a separate object ahead of the sample, as
        // the outline effect does not draw the card's picture itself.
        Add("Selectable", new Image(card), new() { shadertype = UmBongo.ShaderType.SDFOutline }, 144, 189, 1003);
        Add(
            "Playable",
            new Image(card) { Color = Color32.Parse("#66E04A") },
            new() { shadertype = UmBongo.ShaderType.SDFOutline },
            144,
            189,
            1003
        );
        Add(
            "Best",
            new Image(card) { Color = new Color(1, 0.25f, 0.25f) },
            new() { shadertype = UmBongo.ShaderType.SDFFireOutline },
            144,
            189,
            1003
        );
        Add("Ring", new Image { Color = Palette.Hairline }, new() { shadertype = UmBongo.ShaderType.ShapeRing }, 180, 140);
        Add(
            "Soft ring",
            new Image { Color = Color32.Parse("#7AD8FF") },
            new()
            {
                shadertype = UmBongo.ShaderType.ShapeRing,
                ringradius = 0.25f,
                ringthickness = 0.05f,
                ringblur = 0.3f,
            },
            180,
            140
        );
        Add(
            "Shape",
            new Image { Color = Palette.TableLight },
            new()
            {
                shadertype = UmBongo.ShaderType.Shape,
                shapesizex = 0.45f,
                shapesizey = 0.45f,
                shaperounding = 0.2f,
            },
            180,
            140
        );
        Add(
            "Shape's outline",
            new Image { Color = Palette.Hairline },
            new()
            {
                shadertype = UmBongo.ShaderType.ShapeOutline,
                shapesizex = 0.45f,
                shapesizey = 0.45f,
                shaperounding = 0.2f,
            },
            180,
            140
        );
        // The tiles must all have been added by now, since the spread copies the list as it
        // stands. Shake starts inactive and the curtain starts at a cutoff of -1, so the first
        // picture shows the plain grid; Visit sets each going later.
        return new("Shader effects")
        {
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                .. tiles,
                shaking = new("Shake")
                {
                    IsActive = false,
                    Components =
                    [
                        new Image(),
                        new UmBongo
                        {
                            shadertype = UmBongo.ShaderType.ScreenShake,
                            shakemag = 1,
                            shakemax = 0.08f,
                        },
                    ],
                },
                new("Curtain")
                {
                    Components =
                    [
                        new Image { Color = Palette.Table, ReceivesPointer = false },
                        curtain = new UmBongo { shadertype = UmBongo.ShaderType.Transition, transitioncuttoff = -1 },
                    ],
                },
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(0.5);
        visitor.TakePicture();

        // The pulse and the shake start together, so the one picture taken 0.1 seconds later
        // catches both.
        light.PulseBrightness(1, 1);
        shaking.IsActive = true;
        visitor.Wait(0.1);
        visitor.TakePicture("shaken");

        // The shake is switched off before the transition starts, so the last picture shows the
        // curtain alone.
        shaking.IsActive = false;
        curtain.DoTransition(0, 1, -1, 0.4f, null);
        visitor.Wait(0.2);
        visitor.TakePicture("behind the curtain");
    }

    /// <summary>
    /// Makes one tile with the sample and its title. When over holds a picture number, that card is
    /// placed beneath the sample as a separate object; when it is null, no such object is made.
    /// </summary>
    private void Add(string title, Graphic graphic, UmBongo effect, float width = 114, float height = 159, int? over = null)
    {
        // Read before the new tile joins the list. The eighth tile sees a count of 7, which gives
        // column 2 and row 1, and so x 520 and y -245.
        var (column, row) = (tiles.Count % 5, tiles.Count / 5);
        tiles.Add(
            new(title)
            {
                Rect = At(0, 1, Tile, 230, 40 + column * Tile, -10 - row * 235),
                Children =
                [
                    .. over is not { } card
                        ? []
                        : new SceneObject[]
                        {
                            new("Card")
                            {
                                // Has the same centre as the sample, 14 off the middle, so an
                                // outline runs evenly around the card. A change to one offset
                                // needs the same change to the other.
                                Rect = Center(112, 157, 0, 14),
                                Components = [new RawImage(Art(card)), new UmBongo { shadertype = UmBongo.ShaderType.CardMask }],
                            },
                        },
                    new("Sample") { Rect = Center(width, height, 0, 14), Components = [graphic, effect] },
                    Kit.Text(title, Bottom(24), 16, Palette.Quiet),
                ],
            }
        );
    }
}
