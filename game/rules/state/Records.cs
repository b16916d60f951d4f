/// <summary>One ability of a card as its player sees it. Never changed once made, so lists share it.</summary>
public sealed partial class AbilityInfo(AbilityType type, bool enabled)
{
    public AbilityInfo()
        : this(AbilityType.Attack, enabled: false) { }

    public AbilityType m_Type { get; private set; } = type;

    public bool m_Enabled { get; private set; } = enabled;

    /// <summary>What its button says. Screens fill it in; it never travels.</summary>
    public string name { get; set; } = "";
}

/// <summary>An ability that was used this turn.</summary>
public readonly record struct AbilityUseInfo(CardInPlay m_Card, CardCategory m_AbilityType, bool m_FromEffect);

/// <summary>Which card has reduced the healing done already, so that it does not reduce the healing received too.</summary>
public readonly record struct HealingDoneReductionInfo(Player m_Who, CardInPlay m_Card);

/// <summary>How many cards more or less a combo costs.</summary>
public sealed class ComboCostMods
{
    private const int Orders = 7;
    private const int Categories = 4;

    private readonly int[] numbers = new int[Orders + Categories];

    public Span<int> m_ByOrder => numbers.AsSpan(0, Orders);

    public Span<int> m_ByCategory => numbers.AsSpan(Orders);

    public int Generic { get; set; }

    /// <summary>Orders count only where a change holds for every category.</summary>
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
