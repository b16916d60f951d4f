/// <summary>A world with a manual clock that keeps what is logged as a warning or worse.</summary>
public abstract class VisionTest : IDisposable
{
    private readonly World.Scope scope;
    private readonly Lazy<DirectoryInfo> folder = new(static () => Directory.CreateTempSubdirectory("vision-"));

    protected VisionTest()
    {
        scope = World.Enter();
        World.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log)
                Problems.Add(text);
        };
    }

    protected World World { get; } = new(randomSeed: 1);

    protected List<string> Problems { get; } = [];

    /// <summary>An empty folder that is deleted after the test.</summary>
    protected string Folder => folder.Value.FullName;

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
        if (folder.IsValueCreated)
            folder.Value.Delete(recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            World.Step(ScanRig.FrameSeconds);
    }

    /// <summary>Adds a driver with a camera that is started, and further components.</summary>
    protected CameraBehaviour StartPipeline(ICameraPlugin plugin, params Component[] components)
    {
        World.Get<CameraPlugins>().Create = () => plugin;
        var camera = new CameraBehaviour { InitializeCameraImmediately = false };
        World.Add(new SceneObject("Vision") { Components = [new VexilVBehaviour(), camera, .. components] });
        camera.InitializeCamera(static answer => answer(true), static _ => { });
        return camera;
    }
}
