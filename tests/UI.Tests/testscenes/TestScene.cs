using System.Numerics;

/// <summary>A world of 1280×720 pixels that shows one of the developers' scenes. An error in its log fails the test.</summary>
public sealed class TestScene : IDisposable
{
    public const double FrameSeconds = 0.05;

    private readonly World.Scope scope;
    private readonly List<string> errors = [];

    public TestScene(Func<SceneObject> build)
    {
        scope = World.Enter();
        World.Log.Written += (type, text, _) => (type is LogType.Error or LogType.Exception ? errors : Messages).Add(text);
        World.Get<Screen>().Size = new Vector2(1280, 720);
        Root = World.Add(build());
        Wait(2 * FrameSeconds);
    }

    public World World { get; } = new(randomSeed: 1);

    public SceneObject Root { get; }

    public List<string> Messages { get; } = [];

    public T Find<T>()
        where T : Component => Root.GetInChildren<T>(includeInactive: true).ShouldNotBeNull();

    public void Wait(double seconds) => World.StepFor(seconds, FrameSeconds);

    /// <summary>Clicks an object with the pointer. It fails if something covers the object.</summary>
    public void Click(SceneObject target)
    {
        var pixel = new ScriptedMouse(World).FindPixel(target).ShouldNotBeNull($"{target} is out of reach");
        var input = World.Get<Input>();
        input.MovePointer(Vector2.Zero); // Two presses in one place would be a double click.
        input.PressPointer(pixel);
        input.ReleasePointer(pixel);
        Wait(FrameSeconds);
    }

    public void Click(string name) => Click(World.FindNamed(name).ShouldNotBeNull(name));

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
        errors.ShouldBeEmpty();
    }
}
