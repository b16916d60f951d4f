public sealed class CardBackSprites : SpriteTable<CardBackSprites>;
