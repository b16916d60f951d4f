using CardData;

/// <summary>By <see cref="Order"/>.</summary>
public sealed class OrderColours : ScriptableConfig<OrderColours, Color>;
