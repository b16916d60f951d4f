using CardData;

public sealed class OrderIcons : SpriteTable<OrderIcons>;
