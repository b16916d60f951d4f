namespace Tarvel;

/// <summary>What can keep the dots of a card from being read.</summary>
public enum MarkObstacle
{
    /// <summary>The dots have not been looked for.</summary>
    None,

    /// <summary>A part of the card lies outside the picture.</summary>
    OutOfView,
    TooFar,

    /// <summary>There are no dots, as on a picture of a card.</summary>
    NoDots,
    TooDark,
    Blurred,

    /// <summary>Something lies on the border, most likely a finger.</summary>
    Covered,
}
