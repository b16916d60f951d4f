/// <summary>What a <see cref="UICardLibraryDrag"/> lifts its card from.</summary>
public abstract class UICardLibraryDragSource : Component
{
    /// <summary>Null while it shows no card.</summary>
    public abstract CardAsset? CardAsset { get; }

    /// <summary>Whether the player owns a copy.</summary>
    public abstract bool IsAvailable { get; }
}
