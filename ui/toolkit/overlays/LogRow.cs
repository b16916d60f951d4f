namespace Tarvel;

/// <summary>A message in the list of the log overlay, by its first line.</summary>
internal sealed class LogRow : Component
{
    private static readonly Color Chosen = Color32.Parse("#6A5030");

    private readonly Image logImage = new() { ReceivesPointer = false };
    private readonly Label logText = new()
    {
        Size = 16,
        Color = Palette.Cream,
        IsRich = false,
        Wraps = false,
        Alignment = TextAlignment.MiddleLeft,
        ReceivesPointer = false,
    };
    private readonly Label collapseCount = new()
    {
        Size = 15,
        Color = Palette.Number,
        Alignment = TextAlignment.MiddleCenter,
        ReceivesPointer = false,
    };
    private SceneObject collapseCountPanel = null!;

    public ToggleButton Toggle { get; } = new();

    public SceneObject Tree(string name, Color ground)
    {
        Toggle.Colors = new(ground, ground, Chosen, ground);
        return new(name)
        {
            Rect = Rects.Top(28),
            Components = [this, new Image(), Toggle],
            Children =
            [
                new("Icon") { Rect = Rects.At(0, 0.5f, 20, 20, 6), Components = [logImage] },
                new("Text") { Rect = Rects.Fill(34, 0, 8, 0), Components = [logText] },
                collapseCountPanel = new("Count")
                {
                    Rect = Rects.At(1, 0.5f, 44, 24, -6),
                    Components =
                    [
                        new Image(World.Current.Get<UISprites>()["count"]) { Style = ImageStyle.Sliced, ReceivesPointer = false },
                    ],
                    Children = [new("Number") { Components = [collapseCount] }],
                },
            ],
        };
    }

    public void SetRowContent(Sprite icon, string message, int? count, Action<bool> onToggle)
    {
        logImage.Sprite = icon;
        logText.Text = message.IndexOf('\n') is var end && end >= 0 ? message[..end] : message;
        collapseCountPanel.IsActive = count is not null;
        collapseCount.Text = $"{count}";
        Toggle.OnChange = onToggle;
    }
}
