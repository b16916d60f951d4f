namespace Tarvel.Infrastructure;

/// <summary>How a printed card is held. The numbers are stored.</summary>
public enum TagClaimMode
{
    SINGLE = 1,
    SCORABLE = 2,

    /// <summary>Such a copy never gains experience.</summary>
    MULTI = 3,
}
