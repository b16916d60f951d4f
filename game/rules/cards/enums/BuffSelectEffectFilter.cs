namespace CardData;

public enum BuffSelectEffectFilter
{
    None,
    Restart,
    Cornered,
}
