namespace Tarvel;

public static class VisionObject
{
    /// <summary>
    /// The object that recognises and tracks cards and reads their tags. It is inactive: activating it starts the engine.
    /// </summary>
    public static SceneObject Build(CameraBehaviour camera) =>
        new("Vision")
        {
            IsActive = false,
            Components =
            [
                new VexilVBehaviour(),
                camera,
                new Target2dBehaviour(),
                new Recognition2dBehaviour(),
                new Tracking2dBehaviour(),
                new MarkReader2dBehaviour(),
            ],
        };
}
