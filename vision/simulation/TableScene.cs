namespace Tarvel.Vision;

/// <summary>A patch of reflected light.</summary>
/// <param name="Centre">In frame pixels, as is the radius.</param>
/// <param name="Strength">How far it takes its centre towards white, from 0 to 1.</param>
public readonly record struct Glare(Vector2 Centre, float Radius, float Strength);

/// <summary>What a <see cref="TableSource"/> films. Later cards lie on earlier ones.</summary>
public sealed record TableScene(params IReadOnlyList<TableCard> Cards)
{
    public Lens Lens { get; init; } = new();

    /// <summary>The uneven light at a time in seconds, if any.</summary>
    public Func<double, Shade?> ShadeAt { get; init; } = static _ => null;

    /// <summary>The glare at a time in seconds, if any.</summary>
    public Func<double, Glare?> GlareAt { get; init; } = static _ => null;
}
