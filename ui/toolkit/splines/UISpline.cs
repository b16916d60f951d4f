using System.Numerics;

/// <summary>
/// A path for what the interface draws or moves. <see cref="UISplineSprite"/> takes its places as its own: keep the path
/// at the world's origin, and any number of sprites can share it.
/// </summary>
public sealed class UISpline : SplineBase
{
    /// <summary>The objects whose <see cref="SplineBase.ISplineModifier"/> is notified when the spline changes.</summary>
    public SceneObject?[] m_SplineModifiedCallbacks = [];

    /// <summary>Raised with every new course, for editors to draw it and take it back.</summary>
    public bool m_RepaintPlease;

    /// <summary>Goes round also an open path below 0, and stops at 1.</summary>
    public Vector3 QuickGetSplineAndTangent2D(float t1, out Vector3 dir) =>
        GetPositionAndTangent(t1 >= 1 && !m_IsLooping ? 1 : t1 - MathF.Floor(t1), out dir);

    public Vector3 QuickGetSplinePosAndOrientation3D(float t1, out Quaternion orientation, bool ignoreY)
    {
        var place = GetPositionAndTangent(m_IsLooping ? t1 - MathF.Floor(t1) : t1, out var tangent);
        orientation = Quaternion.Facing(ignoreY ? tangent.WithY(0) : tangent);
        return place;
    }

    public override void OnSplineModified()
    {
        foreach (var follower in m_SplineModifiedCallbacks)
            if (follower != null)
                follower.Get<ISplineModifier>()?.OnSplineModified();
        m_RepaintPlease = true;
    }
}
