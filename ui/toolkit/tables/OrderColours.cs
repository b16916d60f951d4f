using CardData;

/// <summary>The colour of each <see cref="Order"/>.</summary>
public sealed class OrderColours : ScriptableConfig<OrderColours, Color>;
