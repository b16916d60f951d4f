using System.Numerics;
using static Engine.UI.Rects;

public class CopyTests
{
    [Fact]
    public void ACopyShowsTheSamePictureInTheSamePlace()
    {
        var label = new Label("3 <b>Ember</b>") { Size = 30, Color = Color.Yellow };
        var row = new SceneObject("Row")
        {
            Rect = At(0, 1, 200, 60, x: 20, y: -30),
            Components = [new Image { Color = new Color(0.2f, 0.3f, 0.6f) }],
            Children =
            [
                new("Name") { Rect = Fill(8), Components = [label] },
                new("Stone")
                {
                    Rect = Right(40),
                    Components = [new Image { Color = Color.Red }, new Button()],
                    Placement = { LocalRotation = Quaternion.About(Vector3.UnitZ, 30) },
                },
            ],
        };
        using var page = new Page(row, new SceneObject("Layer") { Rect = Stretch(0.5f, 0.5f, left: 0.5f) });
        page.Step();
        label.Text = "2 <b>Gale</b>";
        var original = Picture(page);

        var copy = row.Copy(page.Root.Children[1], keepWorldPlacement: true);
        row.IsActive = false;
        Picture(page).ShouldBe(original);
        copy.IsActive = false;
        Picture(page).ShouldNotBe(original);
    }

    [Fact]
    public void TheCopyOfATemplateAnimatesItselfAndKeepsWhatChangedSince()
    {
        var original = new Template("Counter", () => new Counter().Build()).Build();
        using var page = new Page(original);
        original.Get<Counter>()!.Show("7");
        original.Add(new SceneObject("Added later") { Components = [new Image { Color = Color.Red }] });
        original.Find("Removed later")!.DestroyNow();

        var copy = original.Copy(page.Root);
        copy.Children.Select(static child => child.Name).ShouldBe(["Amount", "Field", "Added later"]);
        copy.Find("Field")!.Children.Count.ShouldBe(original.Find("Field")!.Children.Count);
        copy.Find("Added later")!.Get<Image>()!.Color.ShouldBe(Color.Red);
        copy.GetInChildren<Label>()!.Text.ShouldBe("7");

        copy.Get<Counter>()!.Show("8");
        copy.Get<Animator>()!.Play("Fade");
        page.Step(1);
        (original.GetInChildren<Label>()!.Text, original.Get<CanvasGroup>()!.Alpha).ShouldBe(("7", 1));
        (copy.GetInChildren<Label>()!.Text, copy.Get<CanvasGroup>()!.Alpha).ShouldBe(("8", 0.25f));
    }

    [Fact]
    public void ACopyThatWouldPointIntoTheOriginalIsRefused()
    {
        var label = new Label();
        SceneObject[] originals =
        [
            new Counter().Build(),
            new("Closure") { Components = [label, new Button { OnClick = () => label.Text = "pressed" }] },
        ];
        using var page = new Page(originals);
        foreach (var original in originals)
            Should.Throw<InvalidOperationException>(() => original.Copy(page.Root)).Message.ShouldContain("Template");
        page.Root.Children.Count.ShouldBe(originals.Length);
    }

    private sealed class Counter : Component
    {
        private readonly Label amount = new();

        public void Show(string text) => amount.Text = text;

        public SceneObject Build()
        {
            var group = new CanvasGroup();
            var field = new TextField { Label = new Label() };
            return new("Counter")
            {
                Components = [this, group, new Animator { Clips = [new("Fade") { Tracks = [Tracks.Fade(group, (0, 1), (0.5f, 0.25f))] }] }],
                Children =
                [
                    new("Amount") { Components = [amount] },
                    new("Removed later"),
                    new("Field") { Components = [field], Children = [new("Text") { Components = [field.Label] }] },
                ],
            };
        }
    }

    private static byte[] Picture(Page page)
    {
        var path = Path.GetTempFileName();
        page.SavePng(path);
        var bytes = File.ReadAllBytes(path);
        File.Delete(path);
        return bytes;
    }
}
