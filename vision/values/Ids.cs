namespace Tarvel;

/// <summary>The engine's id of a camera frame. Ids rise with each frame.</summary>
public enum FrameId
{
    NoFrame = -1,
}

/// <summary>The engine's id of a target: one picture that can be recognised.</summary>
public enum TargetId
{
    NoTarget = -1,
}

/// <summary>The engine's id of one tracked copy of a target. An id is never used twice.</summary>
public enum TrackingId
{
    None = 0,
}

public enum MarkLayoutId
{
    NoMarkLayout = -1,
}

public enum MarkId
{
    NoMark = -1,
}
