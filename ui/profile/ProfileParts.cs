using System.Numerics;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>Builders that the achievements, the leaderboards and the social panel share.</summary>
internal static class ProfileParts
{
    public const float ChoiceHeight = 44;

    public static readonly Color32 Highlight = Color32.Parse("#FFF0C8");
    public static readonly Color32 RowGround = Color32.Parse("#181228");
    public static readonly Color32 RowEdge = Color32.Parse("#CAA05A50");

    private const float ChoiceRadius = 9;
    private const float ColumnPadding = 8;
    private const float ColumnGap = 7;

    private static readonly Color32 Violet = Color32.Parse("#7662B6");

    /// <summary>Declares the panel to the right of the column of choices.</summary>
    public static SceneObject MainPanel(params SceneObject[] contents) =>
        new("Panel") { Rect = FromTopLeft(314, 144, 948, 564), Children = [Kit.Plate("panel", Fill(-3)), .. contents] };

    /// <summary>Declares a tab of the profile. Its backdrop is darker than usual, so that the tabs and lists stand out.</summary>
    public static SceneObject TabScreen(string name, string backdrop, params SceneObject[] contents)
    {
        var screen = ScreenFrame.Create(name, backdrop, contents);
        screen.Children[0].Get<Image>()!.Color = new Color(0.62f, 0.62f, 0.62f);
        return screen;
    }

    /// <summary>Declares the scrolling column at the left. The children of its content are placed one below the other.</summary>
    public static SceneObject Column(ScrollView view, UIScrollViewResetYPos resetter)
    {
        view.Content.AsColumn(ColumnGap, top: ColumnPadding, bottom: ColumnPadding);
        var column = Kit.Scroll("Choices", FromTopLeft(12, 138, 292, 582), view, hasBar: false);
        column.Add(resetter);
        return column;
    }

    /// <summary>Declares an entry of a <see cref="Column"/>.</summary>
    /// <param name="colour">Null for the plain look.</param>
    public static SceneObject ColumnChoice(string text, Toggle toggle, Sprite? icon, Color? colour)
    {
        var label = new Label(text);
        var caption = Caption(label, Fill(icon is null ? 14 : 52, 0, 12, 0), 17, TextAlignment.MiddleLeft);
        label.Tracking = 0.03f;
        var sign = Picture(At(0, 0.5f, 30, 30, x: 13), new Image(icon) { KeepsAspect = true });
        sign.IsActive = icon is not null;
        return Choice(FromTopLeft(ColumnPadding, 0, 276, ChoiceHeight), toggle, colour, sign, caption);
    }

    /// <summary>Creates a toggle that calls back when the player switches it on.</summary>
    public static Toggle CreateToggle(ToggleGroup group, Action onChosen) =>
        new()
        {
            Group = group,
            OnChange = isOn =>
            {
                if (isOn)
                    onChosen();
            },
        };

    /// <summary>Declares a row for <see cref="FilterChoice"/>s, which grows from its right end.</summary>
    public static SceneObject FilterRow(float right, float top)
    {
        var row = Kit.Row(At(1, 1, 0, ChoiceHeight, -right, -top), gap: 8);
        row.Add(new ToggleGroup());
        return row;
    }

    /// <summary>Declares one of a row of filters.</summary>
    public static SceneObject FilterChoice(Label label, float width, Toggle toggle) =>
        Choice(Left(width), toggle, colour: null, Caption(label, Fill(8, 0, 8, 0), 16));

    /// <summary>A rounded shape whose colour runs from left to right. Change it with <see cref="SetColors"/>.</summary>
    public static SceneObject Band(RectPlacement rect, UIGradient gradient, float radius) =>
        Picture(rect, new CoverImage { CornerRadius = radius }, gradient);

    public static void SetColors(this UIGradient gradient, Color left, Color right)
    {
        gradient.normalised = true;
        gradient.gradientDir = UIGradient.GradientDir.Horizontal;
        gradient.m_ColourGradient = Blend(left, right).m_ColourGradient;
        if (gradient.HasObject)
            gradient.ForceUpdate();
    }

    /// <summary>A whole wreath, made of the sprite of its left half and that sprite's mirror image.</summary>
    public static SceneObject Wreath(RectPlacement rect, Image left, Image right)
    {
        // Each half reaches further out than the square around the ring.
        const float halfWidth = 0.6f;
        var mirrored = Picture(Stretch(halfWidth, left: 0.5f), right);
        mirrored.Placement.LocalScale = new Vector3(-1, 1, 1);
        return new("Wreath") { Rect = rect, Children = [Picture(Stretch(halfWidth, left: 0.5f - halfWidth), left), mirrored] };
    }

    public static SceneObject Rim(RoundedOutline outline, float radius)
    {
        outline.CornerRadius = radius;
        outline.Thickness = 1;
        return Picture(Fill(), outline);
    }

    private static SceneObject Choice(RectPlacement rect, Toggle toggle, Color? colour, params SceneObject[] contents)
    {
        var label = contents[^1].Get<Label>()!;
        label.Color = colour is null ? Color.Lerp(Palette.Quiet, Palette.Cream, 0.5f) : Palette.Cream;
        label.Style = Lettering.Shadow;
        var tint = colour ?? Violet;
        var lit = new SceneObject("Lit")
        {
            Rect = Fill(),
            IsActive = false,
            Children =
            [
                ScreenParts.Halo(Fill(-14), tint with { A = 0.7f }),
                Band(Fill(), Blend(Color.Lerp(tint, Color.Black, 0.6f), Color.Lerp(tint, Color.Black, 0.1f)), ChoiceRadius),
                Outline(Fill(-1), Highlight, ChoiceRadius + 1),
            ],
        };
        var left = colour is null ? Palette.PanelLight : Color.Lerp(RowGround, tint, 0.55f);
        var body = Band(Fill(), Blend(left, RowGround, isHorizontal: true), ChoiceRadius)
            .With([Outline(Fill(), RowEdge, ChoiceRadius, thickness: 1), lit, .. contents]);
        var choice = Kit.Pressable(label.Text, rect, toggle, body);
        choice.Get<PointerResponse>()!.PressDepth = 0;
        choice.Add(new ToggleLook { Toggle = toggle, ShownWhenOn = lit });
        return choice;
    }
}
