/// <summary>A request to pick buffs in play, of one or several players.</summary>
public sealed partial class BuffSelectionRequest
{
    public BuffSelectionRequest() { }

    public BuffSelectionRequest(
        ICard card,
        IReadOnlyList<int> targets,
        int numToSelect,
        bool isOptional,
        bool isAmountOptional,
        bool isMultiSelect,
        CardSelectionType type,
        int numSteps
    )
    {
        Card = card;
        Targets = targets;
        TargetValue = numToSelect;
        IsOptional = isOptional;
        IsAmountOptional = isAmountOptional;
        IsMultiSelect = isMultiSelect;
        m_CardSelectionType = type;
        m_NumSteps = numSteps;
    }

    /// <summary>The card that asks.</summary>
    public ICard Card { get; set; } = null!;

    /// <summary>The players whose buffs are offered.</summary>
    public IReadOnlyList<int> Targets { get; set; } = [];

    /// <summary>The buffs offered, a list for each of those players.</summary>
    public IReadOnlyList<IReadOnlyList<ICard>> Cards { get; set; } = [];

    public int TargetValue { get; set; }

    /// <summary>Nothing need be picked.</summary>
    public bool IsOptional { get; set; }

    /// <summary>Fewer than asked for may be picked.</summary>
    public bool IsAmountOptional { get; set; }

    /// <summary>The pick may spread over several players.</summary>
    public bool IsMultiSelect { get; set; }

    /// <summary>How many buffs of each element may be picked, for each player. Null if there is no limit.</summary>
    public IReadOnlyList<IReadOnlyDictionary<Element, int>>? ElementLimit { get; set; }

    public CardSelectionType m_CardSelectionType { get; set; }

    public int m_NumSteps { get; set; }
}
