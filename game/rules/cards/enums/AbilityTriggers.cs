namespace CardData;

[Flags]
public enum AbilityTriggers
{
    None = 0,
    Hero = 1,
    Buffs = 2,
    Items = 4,
}
