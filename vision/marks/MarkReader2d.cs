using Tarvel.Vision;

namespace Tarvel;

/// <summary>The calls of the mark reader module. <see cref="IMarkReader2d"/> says what each does.</summary>
public sealed class MarkReader2d
{
    private readonly IMarkReader2d module = VisionLibrary.Current.MarkReader2d;

    public MarkLayoutId ProvideMarkLayout(Vector2[]? points, float[]? angles) => module.provideMarkLayout(points, angles);

    /// <summary>Always 0: the engine knows layouts, not the look of a dot.</summary>
    public MarkId ProvideMark(byte[]? presentDetectionImage, byte[]? absentDetectionImage) => 0;

    public void ProvideTarget(TargetId targetId, MarkLayoutId markLayoutId, MarkId markId, float markLayoutScale) =>
        module.provideTarget(targetId, markLayoutId, markId, markLayoutScale);
}
