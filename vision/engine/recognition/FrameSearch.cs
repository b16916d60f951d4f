namespace Tarvel.Vision;

/// <summary>The module's settings at the start of a search.</summary>
internal readonly record struct SearchLimits(int MaxInstances, float MinRoughFraction, float MinFineFraction, float MinInliersFraction);

/// <summary>One copy of a target in a frame.</summary>
internal sealed record FoundInstance(RecognitionTarget Target, Homography Homography, float FineMatchesFraction)
{
    public Outline Outline => new(Homography, Target.Size);

    /// <summary>Searches in a row that have not found it again.</summary>
    public int Failures { get; init; }

    /// <summary>Null if nobody has read its marks.</summary>
    public MarkReads? Marks { get; init; }
}

/// <summary>
/// One search for targets in one frame. Features vote for targets; the best candidate gets a homography, is aligned with
/// its thumbnail and accepted only if the pictures match. Its features are then removed, and the rest votes again.
/// </summary>
internal sealed class FrameSearch(InputFrame frame, FeatureIndex index, SearchLimits limits)
{
    private const int ScaleCount = 7;
    private const int MaxFeatures = 4000;
    private const int MaxRejections = 8;
    private const double MaxMatchErrorPixels = 5;
    private const int MinFitMatches = 5;

    /// <summary>With fewer matches, a homography follows their noise and an affine mapping is closer to the truth.</summary>
    private const int MinPerspectiveMatches = 16;

    /// <summary>Two cards with the same background reach 0.55.</summary>
    private const float MinSimilarity = 0.7f;
    private const float MinVisibleShare = 0.7f;

    public List<TargetMatchInformation> Attempts { get; } = [];

    /// <param name="occupied">Where tracked targets lie. Nothing is looked for there.</param>
    public List<FoundInstance> Run(IReadOnlyList<Outline> occupied)
    {
        var features = FeatureExtractor.Extract(frame.Image, ScaleCount, MaxFeatures, IsFree);
        var votes = features.Select(feature => index.Match(feature)).OfType<FeatureMatch>().ToList();
        var candidates = FindCandidates(votes);
        var found = new List<FoundInstance>();
        var rejections = 0;
        while (found.Count < limits.MaxInstances && rejections < MaxRejections && candidates.TryDequeue(out var candidate, out _))
        {
            if (Verify(candidate) is not { } instance)
            {
                rejections++;
                votes.RemoveAll(candidate.Matches.ToHashSet().Contains);
                // The same target may lie somewhere else, with fewer votes.
                if (Candidate.From(votes.FindAll(vote => vote.Target == candidate.Target)) is { } next)
                    candidates.Enqueue(next, -next.Weight);
                continue;
            }
            found.Add(instance);
            var outline = instance.Outline;
            votes.RemoveAll(vote => outline.Contains(vote.InFrame.Position));
            candidates = FindCandidates(votes);
        }
        return found;

        bool IsFree(Vector2 point)
        {
            for (var i = 0; i < occupied.Count; i++)
                if (occupied[i].Contains(point))
                    return false;
            return true;
        }
    }

    /// <summary>The heaviest comes first.</summary>
    private static PriorityQueue<Candidate, float> FindCandidates(List<FeatureMatch> votes) =>
        new(
            votes
                .GroupBy(static vote => vote.Target)
                .Select(static group => Candidate.From([.. group]))
                .OfType<Candidate>()
                .Select(static candidate => (candidate, -candidate.Weight))
        );

    private FoundInstance? Verify(Candidate candidate)
    {
        var (target, matches, voteCount, _) = candidate;
        // With few targets, all the clutter in a frame votes for them. That must not raise the threshold.
        var consideredCount = Math.Min(voteCount, target.Keypoints.Length);
        var roughCount = matches.Length;
        var (homography, fineCount) = roughCount >= limits.MinRoughFraction * consideredCount ? Fit(candidate) : default;
        var isAligned = fineCount >= Math.Max(MinFitMatches, limits.MinFineFraction * roughCount) && TryAlign(target, ref homography);
        var inlierCount = isAligned ? matches.Count(match => IsInlier(match, homography)) : 0;
        Attempts.Add(new TargetMatchInformation(target.Id, voteCount, roughCount, fineCount, inlierCount));
        if (!isAligned || inlierCount < limits.MinInliersFraction * roughCount)
            return null;

        // A good fit proves little: the frame and the lettering of any other card fit as well.
        var (similarity, visibleShare) = target.Thumbnail!.Compare(frame, homography);
        var isMatch = similarity >= MinSimilarity && visibleShare >= MinVisibleShare;
        return isMatch ? new FoundInstance(target, homography, (float)fineCount / roughCount) : null;
    }

    private static (Homography Mapping, int Inliers) Fit(Candidate candidate)
    {
        var from = Array.ConvertAll(candidate.Matches, static match => match.InTarget.Position.ToCv());
        var to = Array.ConvertAll(candidate.Matches, static match => match.InFrame.Position.ToCv());
        var fit = HomographyFit.Perspective(from, to, MaxMatchErrorPixels);
        if (fit.Inliers < MinPerspectiveMatches || !TargetTemplate.IsPlausible(fit.Mapping, candidate.Target.Size))
            fit = HomographyFit.Affine(from, to, MaxMatchErrorPixels);
        return TargetTemplate.IsPlausible(fit.Mapping, candidate.Target.Size) ? fit : default;
    }

    private bool TryAlign(RecognitionTarget target, ref Homography homography)
    {
        if (target.Thumbnail is not { } thumbnail || !thumbnail.TryAlign(frame, ref homography))
            return false;
        // Each pass starts closer and can be stricter, which leaves out what lies slightly off the target's plane.
        thumbnail.TryAlign(frame, ref homography, maxPatchErrorPixels: 0.5);
        thumbnail.TryAlign(frame, ref homography, maxPatchErrorPixels: 0.25);
        return true;
    }

    private static bool IsInlier(FeatureMatch match, Homography homography) =>
        Vector2.Distance(homography.PerspectiveTransform(match.InTarget.Position), match.InFrame.Position) <= MaxMatchErrorPixels;
}
