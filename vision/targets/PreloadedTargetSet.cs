namespace Tarvel;

/// <summary>The content of a .vexilvdb file.</summary>
/// <param name="Name">The name for log messages.</param>
/// <param name="Bytes">Null if the file could not be loaded.</param>
public sealed record PreloadedTargetSet(string Name, byte[]? Bytes);
