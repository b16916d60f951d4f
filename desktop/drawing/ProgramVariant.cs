namespace Desktop;

/// <summary>The forms in which one shader is compiled.</summary>
internal enum ProgramVariant
{
    Plain,

    /// <summary>Discards pixels below half opacity, for drawing into the stencil buffer.</summary>
    Mask,

    /// <summary>Fades out towards the edges of the clip rectangle.</summary>
    Faded,
}
