/*
 * Draws card faces in a grid, saves the picture and prints its path. Run reads the arguments and
 * has Draw work with a hidden window's renderer. Draw first requests every face and steps the
 * world until they are loaded, then lays them out before a camera of the sheet's exact size. One
 * last step draws the scene, and the camera's Drawn handler copies the pixels into the sheet that
 * is returned.
 */
using Desktop;

namespace Gallery;

/// <summary>A contact sheet: the faces of many cards side by side, as the game draws them.</summary>
internal static class FaceSheet
{
    private const int UsualWidth = 256;
    /// <summary>
    /// Limits the columns with the gap after each. The gap at the left edge comes on top.
    /// </summary>
    private const int SheetWidth = 3800;

    /// <param name="arguments">The width of a card in pixels, then the ids of some cards; all cards without any.</param>
    public static int Run(string[] arguments)
    {
        var numbers = arguments.Select(int.Parse).ToList();
        var width = numbers.Count > 0 ? numbers[0] : UsualWidth;
        using var hiddenWindow = new Screenshots.HiddenWindow();
        // Without arguments the list of ids is empty, which Draw takes as all cards.
        var sheet = hiddenWindow.Do(window => Draw(window, width, [.. numbers.Skip(1)]));
        // The name holds only the width, so sheets of the same width share one path.
        var file = Path.GetFullPath($"artifacts/gallery/Faces {width}.png");
        PictureFile.Save(sheet, file);
        Console.WriteLine(file);
        return 0;
    }

    private static PixelTexture Draw(Window window, int width, List<int> cards)
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);
        world.Get<Screen>().Renderer = window.Renderer;
        window.Renderer.IsScreenOff = true;
        if (cards.Count == 0)
            cards = CardRenderData.GetCardList();
        foreach (var card in cards)
            UICardManager.RequestCardTextureHD(card);
        // Loading goes on only while the world is stepped, and the textures are looked up after it
        // has finished.
        while (UICardManager.IsBusy())
            world.Step(1 / 60.0);

        var faces = UICardManager.GetTextureInfo()!;
        // The card back takes the last place, so there is one place more than there are cards.
        List<Graphic> places = [.. cards.Select(card => new RawImage(faces[card])), new Image(world.Get<UISprites>()["back"])];
        var height = width * UI3DCard.Height / UI3DCard.Width;
        var gap = Math.Max(4, width / 18);
        // A width of 256 has a gap of 14, so 3800 / 270 gives at most 14 columns, and a full sheet
        // is 14 + 14 * 270 = 3794 pixels wide.
        var columns = Math.Min(places.Count, SheetWidth / (width + gap));
        // Rounds up: 20 places in 14 columns make (20 + 13) / 14 = 2 rows.
        var rows = (places.Count + columns - 1) / columns;
        var sheet = new PixelTexture(gap + columns * (width + gap), gap + rows * (height + gap));
        var camera = new Camera
        {
            MatchesPixels = true,
            IsOrthographic = true,
            Background = Color32.Parse("#1A1420"),
            Target = new RenderTexture(sheet.Width, sheet.Height),
        };
        // Must be attached before the step below, which is the one that draws.
        camera.Drawn += renderer => renderer.Read(camera.Target, sheet.Pixels);
        // Places fill row by row from the top left corner, with y going down as negative. In 14
        // columns, place 15 is in column 1 of row 1, at x = 14 + 270 = 284 for the usual width.
        world.Add(
            new SceneObject("Sheet")
            {
                Children =
                [
                    new("Camera") { Components = [camera] },
                    new("Canvas")
                    {
                        Components = [new Canvas { Mode = CanvasMode.Camera, Camera = camera }],
                        Children =
                        [
                            .. places.Select(
                                (face, i) =>
                                    new SceneObject("Card")
                                    {
                                        Rect = At(
                                            0,
                                            1,
                                            width,
                                            height,
                                            gap + i % columns * (width + gap),
                                            -gap - i / columns * (height + gap)
                                        ),
                                        Components = [face, new UmBongo { shadertype = UmBongo.ShaderType.CardMask }],
                                    }
                            ),
                        ],
                    },
                ],
            }
        );
        // Draws the sheet without letting time pass. Its pixels are filled only after this.
        world.Step(0);
        window.Renderer.IsScreenOff = false;
        return sheet;
    }
}
