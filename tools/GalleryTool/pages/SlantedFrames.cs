/*
 * Lays out one frame per skin, three frames whose sides lean differently, and two bare trapeziums,
 * one of them clickable. Frame builds the framed examples, while Build sets up the bare shapes
 * itself and lets the button count its clicks in a label. Visit aims at two empty marker objects
 * to try a point in the cut-off corner and one within the shape, then takes a picture that shows
 * the count.
 */
namespace Gallery;

/// <summary>Slanted shapes, and the frames that are made of them, in every skin.</summary>
internal sealed class SlantedFrames : Page
{
    private static readonly string[] Skins = ["Lacquer", "Leaf", "Ember", "Gold", "Colourable"];

    private int clicks;

    public override Vector2 Size => new(1280, 500);

    public override SceneObject Build()
    {
        var count = new Label("Not clicked")
        {
            Size = 18,
            Color = Palette.Quiet,
            Alignment = TextAlignment.MiddleCenter,
        };
        var steep = new Trapezium { IndentPercentOfHeightTopLeft = 1, IndentPercentOfHeightBottomRight = 1 };
        steep.SetColors(Color32.Parse("#F0C868"), Color32.Parse("#D08A28"), Color32.Parse("#D08A28"), Color32.Parse("#7C3C10"));
        var picture = new Trapezium
        {
            bgImage = UISprites["chest-grand"],
            IndentPercentOfHeightTopLeft = 0.2f,
            IndentPercentOfHeightBottomRight = 0.2f,
        };
        picture.SetColor(Color.White);
        // Skins stand 244 apart and are 220 wide, which leaves gaps of 24; the fifth runs from
        // 1016 to 1236. The 464 wide frames below span two such columns and their gap.
        return new("Slanted frames")
        {
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                .. Skins.Select((skin, place) => Frame(skin, skin, 40 + place * 244, 40, 220, 62, 0.3f, 0.3f)),
                Frame("Towards each other", "Lacquer", 40, 140, 464, 120, 0.3f, -0.3f),
                Frame("Apart", "Lacquer", 528, 140, 464, 120, -0.3f, 0.3f),
                Frame("Upright", "Ember", 1016, 140, 220, 120, 0, 0),
                new("Steep")
                {
                    Rect = At(0, 1, 360, 120, 40, -300),
                    Components = [steep, new Button { OnClick = () => count.Text = $"Clicked {++clicks} x" }],
                    Children = [new("Count") { Rect = Bottom(24, -32), Components = [count] }],
                },
                new("Outside") { Rect = At(0, 1, 20, 20, 50, -310) },
                new("Inside") { Rect = At(0, 1, 20, 20, 160, -310) },
                new("Lying picture") { Rect = At(0, 1, 160, 160, 528, -300), Components = [picture] },
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        // The steep shape is 120 high with a top left indent of 1, so 20 below its top the slanted
        // edge lies about 100 from the left. This marker's centre is only 20 from the left, while
        // that of Inside is 130. If the slant counts for clicks, the label ends at one click.
        visitor.Click("Outside");
        visitor.Click("Inside");
        visitor.Move("Upright");
        visitor.Wait(0.2);
        visitor.TakePicture();
    }

    /// <summary>
    /// Takes y as a distance downwards and negates it for the placement. For skins other than Gold
    /// and Colourable the title colour is null, which leaves the choice to Kit.Title.
    /// </summary>
    private static SceneObject Frame(string title, string skin, float x, float y, float width, float height, float left, float right) =>
        new TrapeziumFrameUI
        {
            defaultSkin = TrapeziumFrameSkin.Named(skin),
            leftIndent = left,
            rightIndent = right,
        }.Tree(title, At(0, 1, width, height, x, -y), Kit.Title(title, color: skin is "Gold" or "Colourable" ? Palette.OnGold : null));
}
