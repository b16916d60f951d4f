using Tarvel.Vision;

namespace Tarvel;

/// <summary>One printed picture that the engine can recognise and track.</summary>
public sealed class Target2d
{
    /// <summary>The set that it was read from; null for a target of a card-data batch.</summary>
    public Target2dSet? Target2dSet { get; set; }

    /// <summary><see cref="TargetId.NoTarget"/> until recognition has taken it.</summary>
    public TargetId Id { get; set; } = TargetId.NoTarget;

    public required string Name { get; set; }

    public required int PixelWidth { get; set; }

    public required int PixelHeight { get; set; }

    /// <summary>The printed size in metres.</summary>
    public required float RealWorldWidth { get; set; }

    public required float RealWorldHeight { get; set; }

    /// <summary>The size in scene units, in which poses are given.</summary>
    public required float InGameWidth { get; set; }

    public required float InGameHeight { get; set; }

    public required int BriskKeypointCount { get; set; }

    /// <summary>In the form that <see cref="TargetFormat"/> describes, as are the descriptors.</summary>
    public required byte[]? BriskKeypoints { get; set; }

    public required byte[]? BriskDescriptors { get; set; }

    /// <summary>An image file for the tracker. Empty if there is none; null only after <see cref="ClearBinaryData"/>.</summary>
    public byte[]? LowResImageData { get; set; } = [];

    /// <summary>Null for a target that carries no mark.</summary>
    public MarkReaderTargetData? MarkReaderTargetData { get; set; }

    /// <summary>Makes a target of a picture that has ten pixels to the millimetre.</summary>
    /// <inheritdoc cref="TargetFeatures.Extract" path="/param"/>
    public static Target2d FromPicture(string name, RgbaImage picture, params TargetFeatures.Region[] regions)
    {
        var features = TargetFeatures.Extract(picture, regions);
        return new Target2d
        {
            Name = name,
            PixelWidth = picture.Width,
            PixelHeight = picture.Height,
            RealWorldWidth = picture.Width / Target2dSet.TargetPixelsPerMetre,
            RealWorldHeight = picture.Height / Target2dSet.TargetPixelsPerMetre,
            InGameWidth = picture.Width / Target2dSet.TargetPixelsPerInGameUnit,
            InGameHeight = picture.Height / Target2dSet.TargetPixelsPerInGameUnit,
            BriskKeypointCount = features.Keypoints.Length / TargetFormat.KeypointBytes,
            BriskKeypoints = features.Keypoints,
            BriskDescriptors = features.Descriptors,
            LowResImageData = features.LowResImage,
        };
    }

    public void ProvideToRecognition2d(Recognition2d recognition2d)
    {
        if (BriskKeypoints is null)
            throw new VexilVException("Cannot provide Target2d to Recognition2d - binary data not available");
        if (Id != TargetId.NoTarget)
            throw new VexilVException("Cannot provide Target2d to Recognition2d - target already has Id assigned to it");
        Id = recognition2d.ProvideTarget(
            PixelWidth,
            PixelHeight,
            RealWorldWidth,
            RealWorldHeight,
            BriskKeypointCount,
            BriskKeypoints,
            BriskDescriptors
        );
    }

    public void ProvideToTracking2d(Tracking2d tracking2d)
    {
        if (LowResImageData is null)
            throw new VexilVException("Cannot provide Target2d to Tracking2d - binary data not available");
        if (Id == TargetId.NoTarget)
            throw new VexilVException("Cannot provide Target2d to Tracking2d until it has been provided to Recognition2d");
        tracking2d.ProvideTarget(
            Id,
            PixelWidth,
            PixelHeight,
            RealWorldWidth,
            RealWorldHeight,
            BriskKeypointCount,
            BriskKeypoints,
            LowResImageData
        );
    }

    public void ProvideToMarkReader2d(MarkReader2d markReader2d)
    {
        if (MarkReaderTargetData is not var (layout, mark, scale))
            return;
        if (layout.Id == MarkLayoutId.NoMarkLayout || mark.Id == MarkId.NoMark)
            throw new VexilVException(
                "Cannot provide Target2d to MarkReader2d until mark layouts and marks have been uploaded and resolved."
            );
        if (Id == TargetId.NoTarget)
            throw new VexilVException("Cannot provide Target2d to MarkReader2d until it has been provided to Recognition2d");
        markReader2d.ProvideTarget(Id, layout.Id, mark.Id, scale);
    }

    public void ClearId() => Id = TargetId.NoTarget;

    public void ClearBinaryData()
    {
        BriskKeypoints = null;
        BriskDescriptors = null;
        LowResImageData = null;
    }

    public override string ToString() => Name;
}
