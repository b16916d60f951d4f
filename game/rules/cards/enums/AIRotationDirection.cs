namespace CardData;

public enum AIRotationDirection
{
    Backward,
    BackwardToFirst,
    Forward,
    ForwardAbility,
    ForwardNotBack,
    Either,
}
