namespace Tarvel.Vision;

/// <summary>Tells the engine where a target's dots lie. The reads arrive through recognition and tracking.</summary>
public interface IMarkReader2d
{
    /// <param name="points">The centre of each dot in layout units. Only the first 64 are read.</param>
    /// <param name="angles">For each dot, the direction in radians in which bare paper lies on both sides of it.</param>
    MarkLayoutId provideMarkLayout(ReadOnlySpan<Vector2> points, ReadOnlySpan<float> angles);

    /// <param name="markLayoutScale">Target pixels for one layout unit.</param>
    void provideTarget(TargetId targetId, MarkLayoutId markLayoutId, MarkId markId, float markLayoutScale);
}
