/// <summary>One hint of the <see cref="TipsAsset"/>.</summary>
public sealed class Tip
{
    public required string Text { get; init; }
}
