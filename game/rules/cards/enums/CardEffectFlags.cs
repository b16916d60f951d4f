namespace CardData;

[Flags]
public enum CardEffectFlags
{
    None = 0,
    CannotBeIncreased = 1,
    BypassReductions = 2,
    DoNotTriggerEffects = 4,
}
