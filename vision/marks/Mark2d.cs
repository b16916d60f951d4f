namespace Tarvel;

/// <summary>The look of a dot that is there and of one that is not.</summary>
public sealed class Mark2d(Target2dSet? set, string name, byte[] presentImage, byte[] absentImage)
{
    public Target2dSet? Target2dSet => set;

    public string Name => name;

    /// <summary><see cref="MarkId.NoMark"/> until it is provided.</summary>
    public MarkId Id { get; private set; } = MarkId.NoMark;

    public byte[]? PresentDetectionImage { get; private set; } = presentImage;

    public byte[]? AbsentDetectionImage { get; private set; } = absentImage;

    public void ProvideToMarkReader2d(MarkReader2d markReader2d)
    {
        if (Id != MarkId.NoMark)
            throw new VexilVException("Cannot provide Mark2d to MarkReader2d - target already has Id assigned to it");
        Id = markReader2d.ProvideMark(PresentDetectionImage, AbsentDetectionImage);
    }

    public void ClearId() => Id = MarkId.NoMark;

    public void ClearBinaryData()
    {
        PresentDetectionImage = null;
        AbsentDetectionImage = null;
    }
}
