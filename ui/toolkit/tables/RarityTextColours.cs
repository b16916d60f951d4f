public sealed class RarityTextColours : ScriptableConfig<RarityTextColours, Color>;
