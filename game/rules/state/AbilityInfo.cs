/// <summary>One ability of a card as its player sees it. Never changed once made, so lists share it.</summary>
public sealed partial class AbilityInfo(AbilityType type, bool enabled)
{
    public AbilityInfo()
        : this(AbilityType.Attack, enabled: false) { }

    public AbilityType m_Type { get; private set; } = type;

    public bool m_Enabled { get; private set; } = enabled;

    /// <summary>The text of the ability's button. The UI sets it; it is not serialised.</summary>
    public string name { get; set; } = "";
}
