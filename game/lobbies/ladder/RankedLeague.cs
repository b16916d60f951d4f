public enum RankedLeague
{
    Bronze,
    Silver,
    Gold,
    Platinum,
    Diamond,

    /// <summary>Has no brackets or divisions.</summary>
    Master,
}
