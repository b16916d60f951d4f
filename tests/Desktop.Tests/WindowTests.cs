using System.Diagnostics;
using System.Numerics;
using static Engine.UI.Rects;

namespace Tests;

/// <summary>A real window under a real X server, with a second program in the role of the player's hands.</summary>
public class WindowTests(Studio studio)
{
    [Fact]
    public void MouseAndKeyboardReachTheWorld() =>
        studio.Do(window =>
        {
            using var world = new World();
            using var current = world.Enter();
            window.Show(world);
            var clicks = 0;
            var field = new TextField { Label = new Label() };
            world.Add(
                new SceneObject("Page")
                {
                    Components = [new Canvas()],
                    Children =
                    [
                        new("Button") { Rect = At(0, 0, 100, 50), Components = [new Image(), new Button { OnClick = () => clicks++ }] },
                        new("Field")
                        {
                            Rect = At(1, 1, 200, 50),
                            Components = [new Image(), field],
                            Children = [new("Text") { Components = [field.Label] }],
                        },
                    ],
                }
            );
            world.Step(0.02);

            // The system counts from the upper left, the world from the lower left.
            Hands($"mousemove --window %1 50 {window.Size.Y - 20} mousedown 1");
            world.StepUntil(() => world.Get<Input>().IsPointerHeld);
            Hands("mouseup 1");
            world.StepUntil(() => clicks == 1);
            Hands($"mousemove --window %1 {window.Size.X - 80} 20 mousedown 1");
            world.StepUntil(() => field.IsFocused);
            Hands("mouseup 1");
            Hands("type --window %1 Go4");
            world.StepUntil(() => field.Text == "Go4");
            Hands("key --window %1 BackSpace");
            world.StepUntil(() => field.Text == "Go");

            field.Text = "copied";
            Hands("keydown ctrl");
            world.StepUntil(() => world.Get<Input>().IsHeld(Key.LeftControl));
            Hands("key a");
            world.StepUntil(() => world.Get<Input>().IsPressed(Key.A));
            Hands("key x");
            world.StepUntil(() => field.Text == "");
            Hands("keyup ctrl");
            world.Get<Platform>().ClipboardText.ShouldBe("copied");
        });

    [Fact]
    public void ASmallerPictureIsEnlargedAndThePointerFollows() =>
        studio.Do(window =>
        {
            using var world = new World();
            using var current = world.Enter();
            window.Show(world);
            world.Add(new SceneObject("Page") { Components = [new Canvas(), new Image()] });
            var screen = world.Get<Screen>();
            var native = screen.NativeSize;
            native.ShouldBe(window.Size);
            screen.Scale = 0.5f;
            world.Step(0.02);
            screen.Size.ShouldBe(native / 2);
            screen.NativeSize.ShouldBe(native);

            Hands($"mousemove --window %1 {native.X / 2} {native.Y / 4}");
            var middle = new Vector2(native.X / 4, native.Y * 3 / 8);
            world.StepUntil(() => Vector2.Distance(world.Get<Input>().PointerPosition, middle) <= 1);
        });

    [Theory]
    [InlineData("https://example.org/cards?id=1&x=$(ls)", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("-v", false)]
    [InlineData("", false)]
    public void OnlyWebAddressesAreOpened(string address, bool isOpened)
    {
        var platform = new Platform();
        platform.OpenWebAddress(address).ShouldBe(isOpened);
        platform.OpenedAddresses.Count.ShouldBe(isOpened ? 1 : 0);
    }

    private static void Hands(string what)
    {
        using var hands = Process.Start("xdotool", "search --name Studio windowfocus %1 " + what);
        hands.WaitForExit();
        hands.ExitCode.ShouldBe(0, what);
    }
}
