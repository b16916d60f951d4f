namespace Tarvel.Infrastructure;

/// <summary>The total experience of one printed card.</summary>
public sealed record TagExperience(long VexilTagId, int Xp);
