/// <summary>By <see cref="CardAsset.Rarity"/>, for surfaces; the next one for letters.</summary>
public sealed class RarityColours : ScriptableConfig<RarityColours, Color>;
