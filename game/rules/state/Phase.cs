/// <summary>The phase of a player's own turn, or None outside it.</summary>
public enum Phase
{
    None,
    StartTurn,
    Buff,
    Action,
    Draw,
    EndTurn,
}

public enum PlayerGameStatus
{
    Active,
    Winner,
    Loser,
}

/// <summary>
/// The direction in which an AI rotates the buffs that it has picked. The values match the buttons of the direction dialog.
/// </summary>
public enum AICardRotationChoice
{
    NotAI = -1,
    Forwards = 3,
    Backwards = 4,
    None = 5,
}
