namespace Tarvel;

/// <summary>The mark that a target carries.</summary>
/// <param name="MarkLayoutScale">Target pixels for one layout unit.</param>
public sealed record MarkReaderTargetData(MarkLayout2d MarkLayout2d, Mark2d Mark2d, float MarkLayoutScale);
