/// <summary>The icon of each <see cref="Order"/>, without the medal around it.</summary>
public sealed class OrderIconsPlain : SpriteTable<OrderIconsPlain>;
