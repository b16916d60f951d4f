public sealed class PlayMatSprites : ScriptableConfig<PlayMatSprites, PlayMatData>;
