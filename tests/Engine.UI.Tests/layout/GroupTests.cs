using System.Numerics;
using static Engine.UI.Rects;

namespace Layout;

public class GroupTests
{
    private static SceneObject Element(float width, float height, float flexible = -1) =>
        new("Element")
        {
            Components =
            [
                new LayoutElement
                {
                    PreferredWidth = width,
                    PreferredHeight = height,
                    FlexibleWidth = flexible,
                },
            ],
        };

    [Fact]
    public void ARowGivesPreferredSizesAndTheRestToFlexibleChildren()
    {
        SceneObject fixedOne = Element(50, 20),
            flexible = Element(10, 30, flexible: 1),
            ignored = Element(70, 70);
        ignored.Get<LayoutElement>()!.IgnoresLayout = true;
        using var page = new Page(
            new SceneObject("Row")
            {
                Rect = Top(40),
                Components =
                [
                    new HorizontalGroup
                    {
                        Padding = 5,
                        Spacing = 10,
                        Alignment = TextAlignment.MiddleLeft,
                    },
                ],
                Children = [fixedOne, ignored, flexible],
            }
        );
        page.Step();
        (fixedOne.Rect.Width, flexible.Rect.Width).ShouldBe((50, 330));
        flexible.Rect.Center.ShouldBe(new Vector3(5 + 50 + 10 + 165, 280, 0));
        fixedOne.Rect.Height.ShouldBe(20);

        fixedOne.IsActive = false;
        page.Step();
        flexible.Rect.Width.ShouldBe(390);
    }

    [Fact]
    public void ALayoutCycleIsAnErrorAndNotAnEndlessLoop()
    {
        using var page = new Page(new SceneObject("Parent") { Components = [new GrowsWithItself()] });
        page.Step();
        page.Errors.Single().ShouldContain("The layout of Parent never settles");
        page.Errors.Clear();
    }

    private sealed class GrowsWithItself : Component, ISizeListener
    {
        public void OnSizeChanged() => this.Rect.Width++;
    }

    [Fact]
    public void AListGrowsWithItsRowsAndAGridBreaksThem()
    {
        SceneObject grid,
            list;
        using var page = new Page(
            list = new SceneObject("List")
            {
                Rect = At(0, 1, 100, 0),
                Components = [new VerticalGroup { Spacing = 2 }, new SizeFitter { Height = Fit.Preferred }],
                Children =
                [
                    Element(10, 30),
                    grid = new("Grid")
                    {
                        Components =
                        [
                            new GridGroup { CellSize = new Vector2(30, 10), Spacing = new Vector2(5, 5) },
                            new LayoutElement { FlexibleWidth = 1 },
                        ],
                        Children = [.. Enumerable.Range(0, 4).Select(_ => new SceneObject("Cell"))],
                    },
                ],
            }
        );
        page.Step();
        list.Rect.Height.ShouldBe(30 + 2 + 25);
        grid.Children[3].Rect.AnchoredPosition.ShouldBe(new Vector2(15, 5));

        list.Add(Element(10, 8));
        grid.Children[3].DestroyNow();
        grid.Children[2].DestroyNow();
        list.ArrangeNow();
        list.Rect.Height.ShouldBe(30 + 2 + 10 + 2 + 8);
    }
}
