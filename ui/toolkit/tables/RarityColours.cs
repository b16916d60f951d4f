/// <summary>The surface colour of each <see cref="CardAsset.Rarity"/>. <see cref="RarityTextColours"/> has those for text.</summary>
public sealed class RarityColours : ScriptableConfig<RarityColours, Color>;
