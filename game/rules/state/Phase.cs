/// <summary>Where a player's own turn stands; None outside it.</summary>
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

/// <summary>Which way an AI turns the buffs that it has picked. The numbers are those of the answers to an option question.</summary>
public enum AICardRotationChoice
{
    NotAI = -1,
    Forwards = 3,
    Backwards = 4,
    None = 5,
}
