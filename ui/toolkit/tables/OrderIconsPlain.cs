/// <summary>Without the medal around them.</summary>
public sealed class OrderIconsPlain : SpriteTable<OrderIconsPlain>;
