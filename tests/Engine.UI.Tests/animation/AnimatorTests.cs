using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

namespace Animation;

public class AnimatorTests
{
    private readonly List<string> events = [];

    [Fact]
    public void EveryClipEventFiresOnceEvenInALongFrame()
    {
        Animator flight = null!;
        using var page = new Page(
            new SceneObject("Flight")
            {
                Components =
                [
                    flight = new Animator
                    {
                        Clips =
                        [
                            new("Out")
                            {
                                Length = 1,
                                Events =
                                [
                                    (0, () => events.Add("start")),
                                    (
                                        1,
                                        () =>
                                        {
                                            events.Add("next");
                                            flight.Play("Home");
                                        }
                                    ),
                                    (0.5f, () => events.Add("half")),
                                ],
                            },
                            new("Home") { Events = [(0.25f, () => events.Add("home"))] },
                        ],
                    },
                ],
            }
        );
        flight.Play("Out");
        flight.Current!.Length.ShouldBe(1);
        page.Step(0.3);
        page.Step(0.3);
        page.Step(5);
        events.ShouldBe(["start", "half", "next"]);
        page.Step(5);
        page.Step(5);
        events.ShouldBe(["start", "half", "next", "home"]);

        events.Clear();
        flight.Find("Home")!.Events.Add(new ClipEvent(9, () => events.Add("added, beyond the end")));
        flight.Play("Home");
        flight.Object.IsActive = false; // a flight that is taken back is silent
        page.Step(5);
        flight.Object.IsActive = true;
        flight.Speed = 0.1f;
        flight.Play("Home");
        page.Step(1);
        page.Step(1);
        events.ShouldBeEmpty();
        page.Step(2);
        events.ShouldBe(["home", "added, beyond the end"]);
    }

    [Fact]
    public void ValuesAreSetAtOnceInterpolatedAndWrittenAtTheirEnd()
    {
        RectPlacement panel;
        var width = 0f;
        Animator animator;
        var group = new CanvasGroup();
        using var page = new Page(
            new SceneObject("Panel")
            {
                Rect = panel = Center(10, 10),
                Components =
                [
                    group,
                    animator = new Animator
                    {
                        Clips =
                        [
                            new("In")
                            {
                                Tracks =
                                [
                                    Move(panel, (0, new Vector2(-100, 0)), (1, Vector2.Zero, Ease.Linear)),
                                    Fade(group, (0, 0), (0.5f, 1)),
                                    Drive(
                                        () => width,
                                        value =>
                                        {
                                            width = value;
                                            events.Add("width");
                                        },
                                        (0, 1),
                                        (1, 3)
                                    ),
                                ],
                            },
                            new("Out") { Tracks = [Fade(group, (0, 0))] },
                        ],
                    },
                ],
            }
        );
        animator.Play("In");
        group.Alpha.ShouldBe(0);
        page.Step(0.25);
        page.Step(0.25);
        group.Alpha.ShouldBe(1);
        width.ShouldBe(2, 0.01f);
        panel.AnchoredPosition.ShouldBe(new Vector2(-50, 0));
        page.Step(1);
        events.Clear();
        group.Alpha = 0.8f; // free again, now that the clip rests
        page.Step();
        group.Alpha.ShouldBe(0.8f);
        events.ShouldBe(["width"]);

        animator.CrossFade("Out", 0.4f);
        page.Step(0.1);
        page.Step(0.1);
        group.Alpha.ShouldBe(0.4f, 0.001f);
        for (var i = 0; i < 4; i++)
            page.Step(0.1);
        group.Alpha.ShouldBe(0, 0.001f);
    }

    [Fact]
    public void TriggersLeadFromStateToState()
    {
        Animator animator;
        using var page = new Page(
            new SceneObject("Search")
            {
                Components =
                [
                    animator = new Animator
                    {
                        StartsWith = "Idle",
                        Clips = [new("Idle") { Length = 1, Loops = true }, new("Search") { Length = 0.5f }, new("Found") { Length = 0.5f }],
                        Transitions =
                        [
                            new("Search") { From = "Idle", Trigger = "Start" },
                            new("Found") { From = "Search", Trigger = "Match" },
                            new("Idle") { From = "Found", AtEnd = true },
                        ],
                    },
                ],
            }
        );
        string State()
        {
            page.Step(0.3);
            return animator.Current!.Name;
        }
        animator.SetTrigger("Start");
        State().ShouldBe("Search");
        State().ShouldBe("Search");
        animator.SetTrigger("Match");
        State().ShouldBe("Found");
        State().ShouldBe("Found");
        State().ShouldBe("Found");
        State().ShouldBe("Idle");
    }

    [Fact]
    public void AFrameRunsItsPhasesInOrder()
    {
        Button button;
        using var page = new Page(
            new SceneObject("Everything")
            {
                Components =
                [
                    new Image(),
                    button = new Button { OnClick = () => events.Add("input") },
                    new Recorder(events),
                    new Animator
                    {
                        StartsWith = "Clip",
                        Clips =
                        [
                            new("Clip")
                            {
                                Loops = true,
                                Length = 0.02f,
                                Tracks = [Drive(() => 0, _ => events.Add("animated value"), (0, 0))],
                                Events = [(0, () => events.Add("clip event"))],
                            },
                        ],
                    },
                ],
            }
        );
        page.World.Add(new SceneObject("Eye") { Components = [WithHook(new Camera { Target = new RenderTexture(8, 8) })] });
        page.Step();
        page.Press(Page.At(button.Object));
        page.Input.ReleasePointer(Page.At(button.Object));
        page.World.Post(() => events.Add("from another thread"));
        events.Clear();
        page.Step();
        events.ShouldBe([
            "input",
            "from another thread",
            "update",
            "routine",
            "animated value",
            "clip event",
            "late update",
            "layout",
            "built",
            "camera has drawn",
            "end of frame",
        ]);

        Camera WithHook(Camera camera)
        {
            camera.Drawn += _ => events.Add("camera has drawn");
            return camera;
        }
    }

    private sealed class Recorder(List<string> events) : MeshEffect, ISizeListener
    {
        protected override void OnStarted() => Run(Steps());

        protected override void OnUpdate()
        {
            events.Add("update");
            this.Rect.SizeDelta += Vector2.One;
        }

        protected override void OnLateUpdate() => events.Add("late update");

        public void OnSizeChanged() => events.Add("layout");

        protected override void Modify(Mesh mesh) => events.Add("built");

        private IEnumerator<Wait?> Steps()
        {
            while (true)
            {
                yield return null;
                events.Add("routine");
                yield return Wait.EndOfFrame;
                events.Add("end of frame");
            }
        }
    }
}
