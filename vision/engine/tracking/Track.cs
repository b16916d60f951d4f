using System.Collections.Immutable;

namespace Tarvel.Vision;

/// <summary>One tracked copy of a target. A job advances it while the main thread reads it, so each field is replaced whole.</summary>
internal sealed class Track(TrackingId id, TrackingTarget target, FrameId foundIn, Homography foundAt)
{
    private const int MaxHistory = 64;

    /// <summary>The most frames that one job steps through. A longer gap is crossed in larger steps.</summary>
    private const int MaxSteps = 6;

    /// <summary>How often the dots are read once the tag is known. By then, a copy may lie on the card.</summary>
    private const int FramesBetweenChecks = 10;

    private volatile ImmutableList<(FrameId Frame, Homography Homography)> history = [(foundIn, foundAt)];
    private int uncheckedFrames;

    public volatile bool IsLost;
    public volatile bool NeedsMarks = true;
    public volatile MarkReads? Marks;

    public TrackingId Id => id;

    public TrackingTarget Target => target;

    public FrameId LatestFrame => history[^1].Frame;

    public Homography Homography => history[^1].Homography;

    /// <summary>Where it was in a frame, or in the nearest one that it was tracked in.</summary>
    public Homography HomographyIn(FrameId frame) => history.MinBy(entry => Math.Abs(entry.Frame - frame)).Homography;

    public bool IsSameInstance(TrackingTarget other, FrameId frame, in Homography homography) =>
        other == target && new Outline(HomographyIn(frame), target.Size).IsAtSamePlace(new Outline(homography, target.Size));

    /// <summary>Follows the target up to the last of the frames, or loses it.</summary>
    /// <param name="frames">Oldest first.</param>
    public void Advance(InputFrame[] frames, MarkReaderModule markReader)
    {
        var from = LatestFrame;
        target.Prepare(frames.First(frame => frame.Id >= from), Homography);

        var pending = Array.FindAll(frames, frame => frame.Id > from);
        var steps = Math.Min(pending.Length, MaxSteps);
        for (var step = 1; step <= steps; step++)
        {
            var frame = pending[step * pending.Length / steps - 1];
            if (target.Find(frame, Predict(frame.Id)) is not { } homography)
            {
                IsLost = true;
                return;
            }
            history = (history.Count < MaxHistory ? history : history.RemoveAt(0)).Add((frame.Id, homography));
            if (NeedsMarks)
            {
                Marks = markReader.Read(frame, target.Id, homography, Marks);
                continue;
            }
            if (++uncheckedFrames < FramesBetweenChecks)
                continue;
            uncheckedFrames = 0;
            if (Marks?.AreReplacedBy(markReader.Read(frame, target.Id, homography, earlier: null)) == true)
            {
                IsLost = true;
                return;
            }
        }
    }

    // Only the centre's speed is carried on: rotation and tilt are too noisy to extrapolate.
    private Homography Predict(FrameId frame)
    {
        if (history is not [.., var before, var last])
            return Homography;
        var centre = target.Size / 2;
        var moved = last.Homography.PerspectiveTransform(centre) - before.Homography.PerspectiveTransform(centre);
        return Homography.Translation(moved * (frame - last.Frame) / (last.Frame - before.Frame)) * last.Homography;
    }
}
