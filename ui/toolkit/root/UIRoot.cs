using System.Numerics;

/// <summary>
/// The main camera of the client and the source of its canvases. All canvases share one world space, so anything can fly
/// from one to another. The reference area of 1280×720 units is always in view and 10 world units high; a window of another
/// shape makes the canvases wider or taller.
/// </summary>
public sealed class UIRoot
{
    public const float Width = 1280;
    public const float Height = 720;

    /// <summary>The distance from the camera to the canvases, in world units. The canvases lie at z = 0.</summary>
    public const float Depth = 10;

    /// <summary>Layout units in one world unit, at every window size.</summary>
    public const float UnitsPerWorldUnit = Height / 10;

    /// <summary>The layer of the device camera's picture and of what floats on it. Another camera draws it, before this one.</summary>
    public const int CameraPictureLayer = 29;

    private readonly World world = World.Current;
    private readonly Dictionary<string, SceneObject> sharedCanvases = [];

    public UIRoot()
    {
        UILayers.Register(world.Get<SortingLayers>());
        FitCamera();
        Stage.Of(world).Updating += FitCamera;
        world.Add(
            new SceneObject("Main Camera", new Placement { LocalPosition = new Vector3(0, 0, -Depth) })
            {
                Tag = "MainCamera",
                SurvivesSceneChange = true,
                Components = [Camera],
            }
        );
    }

    /// <summary>The root of the current world, created on first use.</summary>
    public static UIRoot Instance => World.Current.Get<UIRoot>();

    public Camera Camera { get; } =
        new()
        {
            IsOrthographic = true,
            Background = Color.Black,
            Order = -1,
            Layers = ~(1u << CardCam.Layer | 1u << CameraPictureLayer),
        };

    /// <summary>Declares a canvas that fills the window. Add it to the world or to a scene, not to another canvas.</summary>
    /// <param name="layer">One of <see cref="UILayers"/>.</param>
    public static SceneObject Canvas(string name, string layer, params SceneObject[] children) =>
        new(name)
        {
            Components =
            [
                new Canvas
                {
                    Mode = CanvasMode.Camera,
                    Camera = Instance.Camera,
                    PlaneDistance = Depth,
                    ReferenceSize = new Vector2(Width, Height),
                    ShowsWholeReference = true,
                    SortingLayer = layer,
                },
            ],
            Children = children,
        };

    /// <summary>Declares a part of a canvas that is drawn on another sorting layer, and outside the masks around it.</summary>
    public static SceneObject OnLayer(string layer, params SceneObject[] children) =>
        new(layer)
        {
            Rect = Rects.Fill(),
            Components = [new Canvas { HasOwnOrder = true, SortingLayer = layer }],
            Children = children,
        };

    /// <inheritdoc cref="OnLayer(string, SceneObject[])"/>
    /// <param name="order">The order within the layer. A higher one is drawn in front.</param>
    public static SceneObject OnLayer(string layer, int order, params SceneObject[] children)
    {
        var part = OnLayer(layer, children);
        part.Get<Canvas>()!.Order = order;
        return part;
    }

    /// <summary>Returns the canvas of a layer that outlives every scene, for what belongs to no screen, such as a toast.</summary>
    public SceneObject SharedCanvas(string layer)
    {
        if (sharedCanvases.TryGetValue(layer, out var canvas) && canvas != null)
            return canvas;

        canvas = Canvas($"Shared {layer}", layer);
        canvas.SurvivesSceneChange = true;
        sharedCanvases[layer] = canvas;
        return world.Add(canvas);
    }

    /// <summary>Converts a screen position in pixels to the point of the canvases behind it.</summary>
    public Vector3 ScreenToWorld(Vector2 pixel) => ScreenPoints.ToWorld(Camera, pixel, Depth);

    public Vector2 WorldToScreen(Vector3 position) => ScreenPoints.ToScreen(Camera, position);

    private void FitCamera()
    {
        var pixels = world.Get<Screen>().Size;
        var visibleHeight = Math.Max(Height, Width * pixels.Y / pixels.X);
        Camera.HalfHeight = visibleHeight / UnitsPerWorldUnit / 2;
    }
}
