namespace Gallery;

/// <summary>Adds an object to the world that cannot be on the page's canvas, such as a canvas with its own camera.</summary>
internal sealed class ExtraRoot(SceneObject root) : Component
{
    /// <summary>A canvas and the camera that draws it.</summary>
    public static ExtraRoot WithCamera(string name, Camera camera, params SceneObject[] children) =>
        new(
            new SceneObject(name)
            {
                Children =
                [
                    new("Camera") { Components = [camera] },
                    new("Canvas") { Components = [new Canvas { Mode = CanvasMode.Camera, Camera = camera }], Children = children },
                ],
            }
        );

    protected override void OnCreated() => World.Add(root);

    protected override void OnDestroyed() => root.Destroy();
}
