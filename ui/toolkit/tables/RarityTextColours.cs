using CardData;

public sealed class RarityTextColours : ScriptableConfig<RarityTextColours, Color>;
