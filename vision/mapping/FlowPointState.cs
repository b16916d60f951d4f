namespace Tarvel;

/// <summary>What is known of a point that optical flow follows.</summary>
public enum FlowPointState
{
    JustCreated = 0,

    /// <summary>It did not fit the camera's motion in the last attempt to start a map.</summary>
    InitOutlier = 1,

    /// <summary>It fitted that motion, but not the largest plane.</summary>
    OutOfInitPlane = 2,
    InInitPlane = 3,

    /// <summary>It is a map point, and so has a position.</summary>
    _3d = 4,
}
