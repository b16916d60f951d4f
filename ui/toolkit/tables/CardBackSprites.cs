using CardData;

public sealed class CardBackSprites : SpriteTable<CardBackSprites>;
