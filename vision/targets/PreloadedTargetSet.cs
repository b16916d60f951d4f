namespace Tarvel;

/// <summary>The content of a .vexilvdb file.</summary>
/// <param name="Name">What the log calls it if it is refused.</param>
/// <param name="Bytes">Null for a file that could not be had.</param>
public sealed record PreloadedTargetSet(string Name, byte[]? Bytes);
