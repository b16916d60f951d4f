/// <summary>The increases or reductions of combo costs, in cards.</summary>
public sealed class ComboCostMods
{
    private const int Orders = 7;
    private const int Categories = 4;

    private readonly int[] numbers = new int[Orders + Categories];

    public Span<int> m_ByOrder => numbers.AsSpan(0, Orders);

    public Span<int> m_ByCategory => numbers.AsSpan(Orders);

    public int Generic { get; set; }

    /// <summary>Adds a cost change. The order is used only if the category is Any.</summary>
    public void Add(CardCategory category, Order order, int amount)
    {
        if (category != CardCategory.Any)
        {
            for (var one = CardCategory.Attack; one <= CardCategory.Item; one++)
                if (category.Matches(one))
                    m_ByCategory[(int)one] += amount;
        }
        else if (order == Order.Any)
            Generic += amount;
        else if (order < Order.Any)
            m_ByOrder[(int)order] += amount;
    }

    public void Clear()
    {
        Generic = 0;
        Array.Clear(numbers);
    }
}
