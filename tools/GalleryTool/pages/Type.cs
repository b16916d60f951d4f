namespace Gallery;

internal sealed class Type : Page
{
    private const string Digits = "0123456789";

    public override SceneObject Build()
    {
        var lettering = World.Current.Get<Lettering>();
        var sizes = new SceneObject[8];
        for (var i = 0; i < sizes.Length; i++)
        {
            var size = 12 + i * 2;
            sizes[i] = Line($"{size}  At the start of your turn, turn this card", size, 40, 330 + i * 32);
        }
        return new("Type")
        {
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                Line("Duskmire", 66, 40, 24, lettering.Titles, Color32.Parse("#F0C868")),
                Line("Play  End Turn  Collection", 30, 40, 110, lettering.Titles, Palette.Cream),
                Line("Rite of the Swallowed Sun", 18.5f, 40, 158, lettering.Names, Palette.Cream),
                Line(Digits, 29, 40, 200, lettering.Titles, Palette.Number, Lettering.Rim),
                Line(
                    "\u22123",
                    62,
                    330,
                    180,
                    lettering.Titles,
                    Color32.Parse("#FFE8D8"),
                    Lettering.Rim with
                    {
                        OutlineColor = Color32.Parse("#A01818"),
                    }
                ),
                Line("Deal <b>4 damage</b>. If you have a <color=#F0803C>Fire</color> buff in play, deal <i>6</i> instead.", 16, 40, 256),
                Line("ATTACK \u2022 RARE", 9.4f, 40, 290, color: Palette.Quiet, tracking: 0.09f),
                .. sizes,
                Paragraph("Upper left", TextAlignment.UpperLeft, 700, 40),
                Paragraph("In the middle", TextAlignment.MiddleCenter, 700, 180),
                Paragraph("Lower right", TextAlignment.LowerRight, 700, 320),
                new("Shrinks")
                {
                    Rect = At(0, 1, 180, 26, 700, -470),
                    Components = [new Image { Color = Palette.PanelLight }],
                    Children =
                    [
                        new("Text")
                        {
                            Components =
                            [
                                new Label("Foundry Colossus of the Deep")
                                {
                                    Font = lettering.Names,
                                    Size = 18.5f,
                                    SmallestSize = 12,
                                    Wraps = false,
                                    Color = Palette.Cream,
                                    Alignment = TextAlignment.MiddleLeft,
                                },
                            ],
                        },
                    ],
                },
                new("Turned")
                {
                    Rect = TurnedBy(-12),
                    Components =
                    [
                        new Label("Turned by twelve degrees")
                        {
                            Size = 22,
                            Font = lettering.Names,
                            Color = Palette.Cream,
                        },
                    ],
                },
                Line("12,450\u0336  was \u20AC 4.99  \u00C4\u00E9\u00F8\u0141\u017E\u00DF", 20, 700, 640),
            ],
        };
    }

    private static RectPlacement TurnedBy(float degrees)
    {
        var rect = At(0, 1, 300, 40, 960, -520);
        rect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
        return rect;
    }

    private static SceneObject Line(
        string text,
        float size,
        float x,
        float y,
        Font? font = null,
        Color32? color = null,
        GlyphStyle style = default,
        float tracking = 0
    ) =>
        new(text)
        {
            Rect = At(0, 1, 640, size * 1.5f, x, -y),
            Components =
            [
                new Label(text)
                {
                    Size = size,
                    Font = font,
                    Color = color ?? Palette.Cream,
                    Style = style,
                    Tracking = tracking,
                    Wraps = false,
                },
            ],
        };

    private static SceneObject Paragraph(string text, TextAlignment alignment, float x, float y) =>
        new(text)
        {
            Rect = At(0, 1, 250, 120, x, -y),
            Components = [new Image { Color = Palette.PanelLight }],
            Children =
            [
                new("Text")
                {
                    Rect = Fill(10),
                    Components =
                    [
                        new Label($"<b>{text}</b>\nDeal 3 damage to an enemy buff. It turns one step less.")
                        {
                            Size = 15,
                            LineHeight = 1.2f,
                            Color = Palette.Cream,
                            Alignment = alignment,
                        },
                    ],
                },
            ],
        };
}
