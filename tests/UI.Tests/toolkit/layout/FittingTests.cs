using System.Numerics;
using static Engine.UI.Rects;

public class FittingTests
{
    [Fact]
    public void APanelExpandsToTheHeightOfItsContent()
    {
        var element = new LayoutElement();
        var arrow = new SceneObject("Arrow") { Rect = Fill() };
        var content = new SceneObject("Content")
        {
            Rect = Top(0),
            Components = [new VerticalGroup(), new SizeFitter { Height = Fit.Preferred }],
            Children = [Row(), Row()],
        };
        var fold = new UIAutoResizingLayoutElement
        {
            content = content,
            layoutElement = element,
            foldoutArrow = arrow,
            transitionTime = 0.2f,
        };
        using var page = new Page(new SceneObject { Components = [element, fold], Children = [content, arrow] });
        page.Step();
        page.Step();
        (element.MinHeight, fold.fullHeight, fold.shown).ShouldBe((0, 80, false));

        fold.Toggle();
        arrow.Placement.Rotation.ToEuler().Z.ShouldBe(270, 0.01);
        page.Step(0.06);
        element.MinHeight.ShouldBeInRange(20, 40);
        fold.Toggle(); // a change of mind goes on from here
        element.MinHeight.ShouldBeInRange(1, 40);
        page.Step(0.1);
        element.MinHeight.ShouldBe(0);

        fold.Toggle();
        fold.Hide(); // at once, whatever is on its way
        page.Step(0.1);
        element.MinHeight.ShouldBe(0);

        fold.Toggle();
        page.Step(0.2);
        element.PreferredHeight.ShouldBe(80);
        foreach (var row in content.Children)
            row.Placement.LocalScale = Vector3.Zero;
        fold.Resize();
        element.PreferredHeight.ShouldBe(0);
    }

    [Fact]
    public void APanelExpandsIntoTheSpaceThatItsSiblingsLeave()
    {
        var element = new LayoutElement();
        SceneObject[] siblings = [new("Head") { Rect = Top(50) }, new("Foot") { Rect = Bottom(30) }];
        var fold = new UIAccordianExpander
        {
            layoutElement = element,
            siblings = siblings,
            spacing = 5,
            showByDefault = true,
        };
        using var page = new Page([.. siblings, new SceneObject { Components = [element, fold] }]);
        page.Step();
        page.Step();
        (element.PreferredHeight, element.MinHeight).ShouldBe((300 - 80 - 5, -1));
    }

    [Theory]
    [InlineData(false, 800, 1200)]
    [InlineData(true, 800, 600)]
    public void ContentLargerThanItsParentIsScaledDown(bool separately, float width, float height)
    {
        var scaler = new UICanvasChildScaler
        {
            minWidth = 800,
            minHeight = 600,
            addPixelsToAxesSeparately = separately,
        };
        var parent = new SceneObject { Rect = Center(1000, 700), Children = [new SceneObject { Components = [scaler] }] };
        using var page = new Page(parent);
        page.Step();
        scaler.Placement.LocalScale.X.ShouldBe(1);
        parent.Rect.Size = new Vector2(400, 600);
        page.Step();
        (scaler.Placement.LocalScale, scaler.Rect.SizeDelta).ShouldBe((new Vector3(0.5f), new Vector2(width, height)));
    }

    [Fact]
    public void SpacersShareTheSpareWidthOfARow()
    {
        var row = new HorizontalGroup { Spacing = 10 };
        LayoutElement[] spacers = [new(), new()];
        var text = new Label("Cards") { Wraps = false };
        var button = new HorizontalGroup { Padding = new Edges(15) };
        var spread = new UIHorizontalLayoutForceMaxSize
        {
            m_HorizontalSpacing = row,
            m_BufferLayout = spacers,
            m_ButtonComponents = [new(text, button)],
        };
        using var page = new Page(
            new SceneObject
            {
                Rect = Top(50),
                Components = [row, spread],
                Children =
                [
                    new("Left") { Components = [spacers[0]] },
                    new("Button") { Components = [button], Children = [new("Text") { Components = [text] }] },
                    new("Right") { Components = [spacers[1]] },
                ],
            }
        );
        page.Step();
        spacers[0].MinWidth.ShouldBe((400 - text.PreferredWidth - 30 - 20) / 2, 0.01);
        Page.At(text.Object).X.ShouldBe(200, 0.5);

        text.Text = new string('W', 100);
        page.Step();
        spacers.ShouldAllBe(static spacer => !spacer.Object.IsActive);
    }

    private static SceneObject Row() => new() { Components = [new LayoutElement { PreferredHeight = 40 }] };
}
