/// <summary>What the turn banner says.</summary>
[Flags]
public enum PlayerInfoMessages
{
    YourTurn = 1,
    OpponentsTurn = 2,
}
