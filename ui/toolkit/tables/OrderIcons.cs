public sealed class OrderIcons : SpriteTable<OrderIcons>;
