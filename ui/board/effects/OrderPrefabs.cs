using CardData;

/// <summary>One effect for each order, from <see cref="Order.Unaligned"/> to <see cref="Order.Any"/>.</summary>
public sealed class OrderPrefabs(Func<Order, Template?> create)
{
    private readonly Template?[] templates = [.. Enumerable.Range(0, (int)Order.Any + 1).Select(index => create((Order)index))];

    public int Count => templates.Length;

    public Template? this[Order order] => templates[(int)order < Count ? (int)order : 0];
}
