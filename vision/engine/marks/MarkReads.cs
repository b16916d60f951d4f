using System.Collections.Immutable;

namespace Tarvel.Vision;

/// <summary>The reads of one instance so far. Never changed once it is made.</summary>
/// <param name="Latest">What the program is told: without bits until every dot is known.</param>
/// <param name="Frames">What the latest frames showed, oldest first.</param>
internal sealed record MarkReads(MarkReadResult Latest, ImmutableList<DotReads> Frames)
{
    /// <summary>About two seconds. Then a card that was exchanged without being lost is read as what it is.</summary>
    private const int MaxFrames = 60;

    /// <summary>Adds what one frame shows, and fills in the bits of its result.</summary>
    /// <param name="earlier">Null for the first frame.</param>
    /// <param name="requiredReads">In how many frames each dot must have been read alike.</param>
    public static MarkReads Add(MarkReads? earlier, DotReads dots, MarkReadResult result, int requiredReads)
    {
        var frames = earlier?.Frames ?? [];
        if (dots.IsValidCode && frames.Exists(frame => (frame.Ink & dots.Blank) != 0))
            frames = []; // Another card has taken its place.
        frames = (frames.Count < MaxFrames ? frames : frames.RemoveAt(0)).Add(dots);

        // Skin can pass for blank paper, but hardly anything looks like a dot.
        var ink = FindRepeated(frames.Select(static frame => frame.Ink), requiredReads);
        var blank = FindRepeated(frames.Select(static frame => frame.Blank), requiredReads);
        result.MarkBits = MarkCode.Complete(ink, doubtful: ~(ink | blank)) ?? 0;
        return new MarkReads(result, frames);
    }

    /// <summary>Whether the tag of these is known, and the latest frame of another read has a whole, valid code that differs.</summary>
    public bool AreReplacedBy(MarkReads? read) =>
        Latest.MarkBits != 0 && read?.Frames[^1] is { IsValidCode: true, Ink: var code } && code != Latest.MarkBits;

    /// <summary>Returns the bits that are set in at least so many of the masks.</summary>
    private static ulong FindRepeated(IEnumerable<ulong> masks, int times)
    {
        // The bits that are set in at least 1, 2, ... of the masks so far.
        Span<ulong> repeated = stackalloc ulong[times];
        foreach (var mask in masks)
        {
            for (var i = times - 1; i > 0; i--)
                repeated[i] |= repeated[i - 1] & mask;
            repeated[0] |= mask;
        }
        return repeated[^1];
    }
}
