namespace CardData;

public enum DamageOrHeal
{
    Damage,
    Heal,
}
