namespace Tarvel;

/// <summary>
/// Draws each attempt to start a map. The engine calls it by name while "visualiseInitialisation" is set, with values in its
/// own axes.
/// </summary>
public static class InitVisualiser
{
    private static VisualiserTree Tree => World.Current.Get<InitTree>();

    /// <inheritdoc cref="VisualiserTree.GetRoot"/>
    public static SceneObject? GetRoot(bool create) => Tree.GetRoot(create);

    /// <summary>Where one hypothesis puts the camera, and a point of its plane.</summary>
    public static void Camera(
        int frameId,
        string hypothesisType,
        int hypothesisId,
        float x,
        float y,
        float z,
        float m01,
        float m02,
        float m11,
        float m12,
        float m21,
        float m22,
        float nx,
        float ny,
        float nz
    )
    {
        var hypothesis = VisualiserTree.Child(Tree.GetFrame(frameId), hypothesisType, hypothesisId);
        var rotation = new Matrix33d(0, m01, m02, 0, m11, m12, 0, m21, m22);
        var camera = VisualiserTree.PlaceCamera(hypothesis, "Camera", id: -1, VisualiserTree.ToScene(x, y, z), rotation);
        camera.GetOrAdd<InitCamera>().pointInPlane = VisualiserTree.ToScene(nx, ny, nz);
    }

    /// <param name="state">A <see cref="FlowPointState"/>.</param>
    public static void Triangulation(
        int frameId,
        int hypothesisId,
        int triangulationId,
        float x,
        float y,
        float z,
        float parallaxSq,
        int state
    )
    {
        var hypothesis = VisualiserTree.Child(Tree.GetFrame(frameId), "Hypothesis ", hypothesisId);
        var point = VisualiserTree.PlacePoint(hypothesis, "Triangulation ", triangulationId, VisualiserTree.ToScene(x, y, z));
        var marker = point.GetOrAdd<InitTriangulation>();
        marker.parallax = MathF.Sqrt(parallaxSq);
        marker.state = (FlowPointState)state;
    }

    private sealed class InitTree() : VisualiserTree("InitVisualiserRoot");
}
