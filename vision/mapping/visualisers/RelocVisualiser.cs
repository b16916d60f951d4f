namespace Tarvel;

/// <summary>
/// Draws each attempt of a lost camera to find its place. The engine calls it by name while "visualiseRelocalisation" is set,
/// with values in its own axes. An iteration tries one key frame; a negative id stands for the best.
/// </summary>
public static class RelocVisualiser
{
    private static VisualiserTree Tree => World.Current.Get<RelocTree>();

    /// <inheritdoc cref="VisualiserTree.GetRoot"/>
    public static SceneObject? GetRoot(bool create) => Tree.GetRoot(create);

    public static void KeyFrame(
        int frameId,
        int iterationId,
        int keyFrameId,
        float x,
        float y,
        float z,
        float m01,
        float m02,
        float m11,
        float m12,
        float m21,
        float m22,
        bool best
    )
    {
        var iteration = GetIteration(frameId, iterationId);
        var rotation = new Matrix33d(0, m01, m02, 0, m11, m12, 0, m21, m22);
        var keyFrame = VisualiserTree.PlaceCamera(iteration, "KeyFrame ", keyFrameId, VisualiserTree.ToScene(x, y, z), rotation);
        keyFrame.GetOrAdd<RelocKeyFrame>().best = best;
    }

    public static void Camera(
        int frameId,
        int iterationId,
        float x,
        float y,
        float z,
        float m01,
        float m02,
        float m11,
        float m12,
        float m21,
        float m22
    )
    {
        var iteration = GetIteration(frameId, iterationId);
        var rotation = new Matrix33d(0, m01, m02, 0, m11, m12, 0, m21, m22);
        VisualiserTree.PlaceCamera(iteration, "Camera", id: -1, VisualiserTree.ToScene(x, y, z), rotation).GetOrAdd<RelocCamera>();
    }

    /// <summary>A flag that an earlier call has set stays set.</summary>
    public static void MapPoint(int frameId, int iterationId, int matchId, float x, float y, float z, bool inlier, bool model)
    {
        var point = VisualiserTree.PlacePoint(GetIteration(frameId, iterationId), "Match ", matchId, VisualiserTree.ToScene(x, y, z));
        var marker = point.GetOrAdd<RelocMapPoint>();
        marker.inlier |= inlier;
        marker.model |= model;
    }

    private static SceneObject GetIteration(int frameId, int iterationId) =>
        VisualiserTree.Child(Tree.GetFrame(frameId), iterationId < 0 ? "Best Iteration" : "Iteration ", iterationId);

    private sealed class RelocTree() : VisualiserTree("RelocVisualiserRoot");
}
