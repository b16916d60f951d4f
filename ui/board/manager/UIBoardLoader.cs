/// <summary>Loads the board scene beside the scene that it stands in, and then shows some objects of its own.</summary>
public sealed class UIBoardLoader : Component
{
    private const float EnableDelaySeconds = 0.25f;

    public SceneObject[] m_ObjectsToEnable = [];

    /// <summary>Hides the developers' objects of the board scene, and gives its canvases the camera.</summary>
    public static void DisableGameBoardDebugFeatures(Camera? camera)
    {
        UIHelpers.ShowSceneObject(World.Current.FindNamed(UIDebug.CanvasName), false);
        UIHelpers.ShowSceneObject(World.Current.FindNamed("Debug Camera"), false);
        UIManager.SetupCanvasCameras(camera);
    }

    public void LoadGameBoard()
    {
        UICore.Instance.Init();
        BoardScene.Register();
        World.Scenes.LoadAdditive(BoardScene.Name);
    }

    public void EnableObjects()
    {
        foreach (var it in m_ObjectsToEnable)
            UIHelpers.ShowSceneObject(it, true);
    }

    protected override void OnStarted()
    {
        World.Scenes.SceneLoaded += OnSceneLoaded;
        LoadGameBoard();
    }

    protected override void OnDestroyed() => World.Scenes.SceneLoaded -= OnSceneLoaded;

    private void OnSceneLoaded(Scene scene)
    {
        DisableGameBoardDebugFeatures(UIRoot.Instance.Camera);
        World.Scenes.SceneLoaded -= OnSceneLoaded;
        Run(EnableObjectsLater());
    }

    private IEnumerator<Wait?> EnableObjectsLater()
    {
        yield return Wait.Seconds(EnableDelaySeconds);
        EnableObjects();
    }
}
