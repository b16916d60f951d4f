namespace Tarvel;

/// <summary>One attempt to find a target in a frame, for diagnosis.</summary>
/// <param name="featuresConsidered">The frame's features that look most like one of this target.</param>
/// <param name="roughFeaturesMatched">Those that agree on roughly one place, size and rotation.</param>
/// <param name="fineFeaturesMatched">Those that agree on one fitted mapping.</param>
/// <param name="homographyInliers">Those that agree with the homography after it was aligned with the thumbnail.</param>
public readonly record struct TargetMatchInformation(
    TargetId targetId,
    int featuresConsidered,
    int roughFeaturesMatched,
    int fineFeaturesMatched,
    int homographyInliers
);
