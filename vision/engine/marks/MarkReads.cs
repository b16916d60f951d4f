namespace Tarvel.Vision;

/// <summary>The reads of one instance so far. Never changed once it is made.</summary>
/// <param name="Latest">What the program is told: without bits until enough reads agree.</param>
/// <param name="Bits">Those of the last clear read.</param>
/// <param name="AgreeingCount">How many clear reads in a row gave these bits.</param>
internal sealed record MarkReads(MarkReadResult Latest, ulong Bits, int AgreeingCount);
