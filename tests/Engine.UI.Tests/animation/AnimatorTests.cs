using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

namespace Animation;

public class AnimatorTests
{
    private readonly List<string> heard = [];

    [Fact]
    public void EveryCallOfAClipComesOnceAlsoWhenALongFrameStepsPast()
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
                                    (0, () => heard.Add("start")),
                                    (
                                        1,
                                        () =>
                                        {
                                            heard.Add("next");
                                            flight.Play("Home");
                                        }
                                    ),
                                    (0.5f, () => heard.Add("half")),
                                ],
                            },
                            new("Home") { Events = [(0.25f, () => heard.Add("home"))] },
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
        heard.ShouldBe(["start", "half", "next"]);
        page.Step(5);
        page.Step(5);
        heard.ShouldBe(["start", "half", "next", "home"]);

        heard.Clear();
        flight.Find("Home")!.Events.Add(new ClipEvent(9, () => heard.Add("added, beyond the end")));
        flight.Play("Home");
        flight.Object.IsActive = false; // a flight that is taken back is silent
        page.Step(5);
        flight.Object.IsActive = true;
        flight.Speed = 0.1f;
        flight.Play("Home");
        page.Step(1);
        page.Step(1);
        heard.ShouldBeEmpty();
        page.Step(2);
        heard.ShouldBe(["home", "added, beyond the end"]);
    }

    [Fact]
    public void ValuesShowAtOnceGlideAndAreWrittenWhenTheyRest()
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
                                            heard.Add("width");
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
        heard.Clear();
        group.Alpha = 0.8f; // free again, now that the clip rests
        page.Step();
        group.Alpha.ShouldBe(0.8f);
        heard.ShouldBe(["width"]);

        animator.CrossFade("Out", 0.4f);
        page.Step(0.1);
        page.Step(0.1);
        group.Alpha.ShouldBe(0.4f, 0.001f);
        for (var i = 0; i < 4; i++)
            page.Step(0.1);
        group.Alpha.ShouldBe(0, 0.001f);
    }

    [Fact]
    public void FlagsAndTriggersLeadFromStateToState()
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
                            new("Search") { From = "Idle", Flag = "Searching" },
                            new("Found") { From = "Search", Trigger = "Match" },
                            new("Idle")
                            {
                                From = "Found",
                                AtEnd = true,
                                Flag = "Searching",
                                Is = false,
                            },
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
        animator.SetFlag("Searching", true);
        State().ShouldBe("Search");
        State().ShouldBe("Search");
        animator.SetTrigger("Match");
        animator.SetFlag("Searching", false);
        State().ShouldBe("Found");
        State().ShouldBe("Found");
        State().ShouldBe("Found");
        State().ShouldBe("Idle");
    }

    [Fact]
    public void AFrameKeepsItsOrder()
    {
        Button button;
        using var page = new Page(
            new SceneObject("Everything")
            {
                Components =
                [
                    new Image(),
                    button = new Button { OnClick = () => heard.Add("input") },
                    new Teller(heard),
                    new Animator
                    {
                        StartsWith = "Clip",
                        Clips =
                        [
                            new("Clip")
                            {
                                Loops = true,
                                Length = 0.02f,
                                Tracks = [Drive(() => 0, _ => heard.Add("animated value"), (0, 0))],
                                Events = [(0, () => heard.Add("clip event"))],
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
        page.World.Post(() => heard.Add("from another thread"));
        heard.Clear();
        page.Step();
        heard.ShouldBe([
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
            camera.Drawn += _ => heard.Add("camera has drawn");
            return camera;
        }
    }

    private sealed class Teller(List<string> heard) : MeshEffect, ISizeListener
    {
        protected override void OnStarted() => Run(Steps());

        protected override void OnUpdate()
        {
            heard.Add("update");
            this.Rect.SizeDelta += Vector2.One;
        }

        protected override void OnLateUpdate() => heard.Add("late update");

        public void OnSizeChanged() => heard.Add("layout");

        protected override void Modify(Mesh mesh) => heard.Add("built");

        private IEnumerator<Wait?> Steps()
        {
            while (true)
            {
                yield return null;
                heard.Add("routine");
                yield return Wait.EndOfFrame;
                heard.Add("end of frame");
            }
        }
    }
}
