/*
 * Checks the controls and containers that Kit builds, as they behave in a running page. The table
 * of controls feeds two theories, so a control that is added to it is tested for hover, cursor,
 * sound and the fit of its text. Each test gets its own RootPage, which plays the part of the
 * player by hovering, clicking and waiting, and is disposed afterwards.
 */
using System.Numerics;

public sealed class KitTests : IDisposable
{
    private const string LongText = "A text that is far too long for it";

    /// <summary>
    /// The table holds functions and not finished objects, because each test has to build a tree of
    /// its own. The theories receive only the names and look the function up.
    /// </summary>
    private static readonly Dictionary<string, Func<SceneObject>> Controls = new()
    {
        ["button"] = static () => Kit.Button(LongText, Rects.Center(260, 64), new Button()),
        ["round button"] = static () => Kit.RoundButton("home", Rects.Center(52, 52), new Button()),
        ["door"] = static () =>
            Kit.Door(LongText, "store", Rects.Center(336, 74), new Button(), new() { unseenEntryCount = new(), BadgeCount = 3 }),
        ["check"] = static () => Kit.Check(LongText, Rects.Center(200, 36), new Toggle()),
        ["tab"] = static () => Kit.Tab(LongText, Rects.Center(196, 46), new Toggle()),
        ["icon toggle"] = static () => Kit.IconToggle("store", "Achievements", Rects.Center(90, 74), new Toggle()),
        ["slider"] = static () => Kit.Slider("Volume", Rects.Center(300, 36), new Slider()),
        ["field"] = static () => Kit.Field(LongText, Rects.Center(200, 44), new TextField { Label = new Label() }),
    };

    private readonly RootPage root = new();

    public static TheoryData<string> ControlNames => [.. Controls.Keys];

    public void Dispose() => root.Dispose();

    [Theory]
    [MemberData(nameof(ControlNames))]
    public void EveryControlShowsHoverSetsTheCursorAndSounds(string name)
    {
        // The sounds have to be in the world before the click, or there would be nothing to count.
        root.Page.World.Add(AudioManager.WithAllSounds());
        var control = root.Add(Controls[name]());

        root.Hover(control);
        // The light of the hover needs some time to rise, so it is looked at after 0.2 seconds.
        root.Wait(0.2);
        control.GetInChildren<UmBongo>()!.brightness.ShouldBeGreaterThan(0);
        Cursor.ShouldBe(name == "field" ? MouseCursor.Text : MouseCursor.Hand);

        root.Click(control);
        PlayingSounds.ShouldBe(1);

        // The control is switched off with the pointer still over it: the cursor goes back to the
        // arrow, and the count stays at the 1 of the first click.
        control.Get<Control>()!.IsInteractable = false;
        root.Click(control);
        (Cursor, PlayingSounds).ShouldBe((MouseCursor.Arrow, 1));
    }

    [Fact]
    public void AClickThatTheHandlerPlaysReplacesThatOfTheButton()
    {
        root.Page.World.Add(AudioManager.WithAllSounds());
        var button = new Button { OnClick = static () => AudioManager.Instance.PlayMenuClickSFX("PrevScreen") };
        root.Click(root.Add(Kit.Button("Back", Rects.Center(220, 64), button)));
        // Two would mean that the button played its own click on top of the one from the handler.
        PlayingSounds.ShouldBe(1);
    }

    [Theory]
    [MemberData(nameof(ControlNames))]
    public void TextStaysInsideItsControl(string name)
    {
        // The rectangle of all characters is the width that the text really takes. The 0.1 allows
        // for rounding, and the text itself is the message when the test fails.
        foreach (var label in root.Add(Controls[name]()).GetAllInChildren<Label>())
            label.RectOf(0, label.Text.Length).Width.ShouldBeLessThanOrEqualTo(label.Rect.Width + 0.1f, label.Text);
    }

    [Fact]
    public void AColumnGrowsWithItsRowsAndKeepsThemAcross()
    {
        var wide = new SceneObject("Wide") { Rect = Rects.Top(60) };
        var centred = new SceneObject("Centred") { Rect = Rects.Center(100, 40), IsActive = false };
        var panel = root.Add(
            Kit.OrnatePanel(Rects.Center(300, 0), "options", scale: 1, wide, centred).AsColumn(gap: 10, top: 20, bottom: 30)
        );
        root.Wait(0.1);
        // The inactive row takes up neither its height nor a gap, which leaves 110.
        panel.Rect.Height.ShouldBe(20 + 60 + 30);

        centred.IsActive = true;
        panel.Rect.Width = 500;
        root.Wait(0.1);
        // The second row now adds its 40 and one gap of 10, which makes 160. The wide row follows
        // the new width of the panel, while the centred one keeps its 100.
        panel.Rect.Height.ShouldBe(20 + 60 + 10 + 40 + 30);
        (wide.Rect.Width, centred.Rect.Width).ShouldBe((500, 100));
        centred.Rect.AnchoredPosition.ShouldBe(new Vector2(0, 30 + 40 / 2)); // across from the middle, up from the lower edge
    }

    [Fact]
    public void TagsAreObeyedOnlyWhereMarkupIsAskedFor()
    {
        const string name = "<size=90>Mallory</size>";
        // As plain text the tag is shown as written and the line keeps its normal height. As
        // markup it sets a size of 90, which makes the label taller than 80.
        root.Add(Kit.Text(name)).Get<Label>()!.PreferredHeight.ShouldBeLessThan(30);
        root.Add(Kit.Markup(new Label(name))).Get<Label>()!.PreferredHeight.ShouldBeGreaterThan(80);
    }

    [Fact]
    public void ATabChosenWhileItsScreenIsHiddenIsTheOnlyOneLit()
    {
        var group = new ToggleGroup();
        Toggle[] tabs = [new() { Group = group, IsOn = true }, new() { Group = group }];
        var screen = root.Add(new SceneObject("Screen") { Children = [.. tabs.Select(static tab => Kit.Tab("Tab", Rects.Fill(), tab))] });

        screen.IsActive = false;
        // The first tab has to go out although neither tab is active at this moment. If it stayed
        // on, both would be lit once the screen is shown.
        tabs[1].IsOn = true;
        screen.IsActive = true;

        tabs.Select(static tab => tab.IsOn).ShouldBe([false, true]);
    }

    [Fact]
    public void TheSkinOfAFrameDrivesACarvedButton()
    {
        var button = root.Add(Kit.Button("Craft", Rects.Center(220, 64), new Button()));
        var face = button.Get<ButtonFace>()!;
        face.Frame = button.Add(new TrapeziumFrameUI());

        face.Frame.ApplySkin(TrapeziumFrameSkin.Named("Gold"));
        // The plate and the label are compared after a frame has passed, which gives the face time
        // to take over the skin of its frame.
        root.Page.Step();

        (face.Plate.Sprite!.Name, face.Label.Color).ShouldBe((ButtonStyle.Gold, Palette.OnGold));
    }

    private MouseCursor Cursor => root.Page.World.Get<Pointers>().Cursor;

    /// <summary>
    /// Each sound that plays has an AudioController in the world, so their count is the number of
    /// sounds.
    /// </summary>
    private int PlayingSounds => root.Page.World.FindAll<AudioController>().Count;
}
