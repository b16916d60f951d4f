namespace CardData;

// The enums that effects, triggers and conditions take as arguments. Content stores their numbers.

public enum TargetType
{
    None,
    Target,
    Enemy,
    Self,
    Recipient,
    Others,
    HeroesWithMostHealth,
    Attacker,
    DO_NOT_USE,
    AllOrAnyone,
    RestrictionRecipient,
    RecipientList,
}
