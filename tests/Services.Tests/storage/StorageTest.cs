/// <summary>Base of tests that need a current world with a data folder of its own and a record of what it logs.</summary>
public abstract class StorageTest : IDisposable
{
    private readonly TempFolder folder = new();

    protected StorageTest() => World = CreateWorld();

    protected World World { get; private set; }

    protected List<string> Errors { get; } = [];

    public void Dispose()
    {
        World.Dispose();
        folder.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Replaces the world with a new one over the same data folder.</summary>
    protected void Restart()
    {
        World.Dispose();
        World = CreateWorld();
    }

    private World CreateWorld()
    {
        var world = new World(randomSeed: 1);
        world.Application.PersistentFolder = folder.FullName;
        world.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Error or LogType.Exception)
                Errors.Add(text);
        };
        world.Enter();
        DocStoreProvider.Instance.FlushToDisk = false;
        return world;
    }
}
