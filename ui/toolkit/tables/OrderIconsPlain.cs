/// <summary>The icon of each order, without the medal around it.</summary>
public sealed class OrderIconsPlain : SpriteTable<OrderIconsPlain>;
