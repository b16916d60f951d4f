/// <summary>A test inside a world of its own, whose log it can read.</summary>
public abstract class WorldTest : IDisposable
{
    private readonly World.Scope scope;

    protected WorldTest()
    {
        World = new World(randomSeed: 1);
        scope = World.Enter();
        World.Log.Written += (type, text, _) =>
        {
            lock (Lines)
                Lines.Add($"{type}: {text}");
        };
    }

    protected World World { get; }

    protected List<string> Lines { get; } = [];

    public virtual void Dispose()
    {
        World.Dispose();
        scope.Dispose();
    }
}
