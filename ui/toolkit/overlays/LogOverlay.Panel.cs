using static Engine.UI.Rects;

namespace Tarvel;

public sealed partial class LogOverlay
{
    private const float PhoneScale = 1.5f;

    private static readonly Color oddRow = Color32.Parse("#1A1428");
    private static readonly Color evenRow = Color32.Parse("#241C38");

    private readonly Label errorCountText = new("0");
    private readonly Label warningCountText = new("0");
    private readonly Label logCountText = new("0");
    private readonly Label logDetailText = new()
    {
        Size = 15,
        Color = Palette.Cream,
        IsRich = false,
    };
    private readonly ToggleGroup rows = new() { AllowsNone = true };
    private SceneObject overlayCanvas = null!;
    private SceneObject rowContainer = null!;
    private ScrollView list = null!;

    /// <summary>The overlay, closed, for the root of a world.</summary>
    public SceneObject Tree()
    {
        rowContainer = new("Content")
        {
            Rect = Top(0),
            Components = [rows, new VerticalGroup { SpreadsWidth = true, SetsHeight = false }, new SizeFitter { Height = Fit.Preferred }],
        };
        list = new() { Content = rowContainer, Ends = ScrollEnds.Firm };
        var detail = new SceneObject("Content")
        {
            Rect = Top(0, 6),
            Components = [logDetailText, new SizeFitter { Height = Fit.Preferred }],
        };
        var ground = Kit.Plate(
            "panel-plain",
            Fill(16),
            Kit.Row(
                FromTopLeft(14, 12, 0, 40),
                gap: 8,
                Pill("Messages", "info", logCountText, Switch(OnLogToggled, showLog)),
                Pill("Warnings", "warning", warningCountText, Switch(OnWarningToggled, showWarning)),
                Pill("Errors", "skull", errorCountText, Switch(OnErrorToggled, showError)),
                Pill("Collapse", null, new("Collapse"), Switch(OnCollapseToggled, isOn: false)),
                Pill("Clear", null, new("Clear"), new Button { OnClick = Clear })
            ),
            Scrolling("Rows", Between(new(0, 0.35f), new(1, 1), new(14, 4), new(-14, -60)), list),
            Scrolling("Detail", Between(new(0, 0), new(1, 0.35f), new(14, 14), new(-14, -4)), new ScrollView { Content = detail })
        );
        overlayCanvas = new("Panel")
        {
            IsActive = false,
            Components = [new Canvas { Order = 9000, Scale = IsOnPhone ? PhoneScale : 1 }],
            Children = [ground],
        };
        return new("Log overlay")
        {
            SurvivesSceneChange = true,
            Components = [this],
            Children = [overlayCanvas],
        };
    }

    private void UpdateLogView()
    {
        var isAtEnd = list.VerticalPosition < 0.001f;
        for (var i = 0; i < currentLog.Count; i++)
        {
            var log = currentLog[i];
            var row = i < rowContainer.Children.Count ? rowContainer.Children[i].Get<LogRow>()! : AddRow(i + 1);
            row.SetRowContent(IconOf(log.logType), log.condition, collapse ? log.count : null, isOn => OnRowToggled(log, isOn));
            row.Toggle.SetSilently(log == selectedLog);
        }
        while (rowContainer.Children.Count > currentLog.Count)
            rowContainer.Children[^1].DestroyNow();
        rowContainer.ArrangeNow();
        if (isAtEnd && rowContainer.Rect.Height > list.Window.Height)
            list.VerticalPosition = 0;
        errorCountText.Text = $"{numOfLogsError}";
        warningCountText.Text = $"{numOfLogsWarning}";
        logCountText.Text = $"{numOfLogs}";
    }

    private LogRow AddRow(int number)
    {
        var row = new LogRow();
        row.Toggle.Group = rows;
        rowContainer.Add(row.Tree($"Row {number}", number % 2 == 1 ? oddRow : evenRow));
        return row;
    }

    private void OnRowToggled(Log log, bool isOn)
    {
        selectedLog = isOn ? log : null;
        if (isOn)
            logDetailText.Text = $"{log.condition}\n{log.stacktrace}";
    }

    private static Sprite IconOf(LogType type) =>
        World.Current.Get<UISprites>()[
            type switch
            {
                LogType.Log => "info",
                LogType.Warning => "warning",
                _ => "skull",
            }
        ];

    private static ToggleButton Switch(Action<bool> onToggle, bool isOn) =>
        new()
        {
            IsOn = isOn,
            OnChange = onToggle,
            Colors = new(Color.Grey, Color.Grey, Color.White, Color.Grey),
        };

    private static SceneObject Pill(string name, string? icon, Label label, Control control)
    {
        label.Size = 16;
        label.Color = Palette.Cream;
        label.Alignment = TextAlignment.MiddleCenter;
        label.ReceivesPointer = false;
        var pill = Kit.Plate(
            "pill",
            Left(110),
            new SceneObject("Text") { Rect = Fill(icon is null ? 0 : 30, 0, 0, 0), Components = [label] }
        );
        pill.Name = name;
        pill.Add(control);
        if (icon is not null)
            pill.Add(Kit.Icon(icon, At(0, 0.5f, 24, 24, 12)));
        return pill;
    }

    private static SceneObject Scrolling(string name, RectPlacement rect, ScrollView view) =>
        new(name)
        {
            Rect = rect,
            Components = [new Image(World.Current.Get<UISprites>()["field"]) { Style = ImageStyle.Sliced, Color = Color.Grey }],
            Children = [Kit.Scroll("Window", Fill(6), view)],
        };
}
