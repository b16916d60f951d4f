/// <summary>Which matches count towards a mission or an achievement. The default value, 0, accepts none.</summary>
public enum MissionOpponentType
{
    /// <summary>Practice, tutorials and other matches in which the player chose an AI.</summary>
    AI = 1,

    /// <summary>All other matches, including a casual match in which an AI took the empty seat.</summary>
    Human = 2,

    Any = 3,
}
