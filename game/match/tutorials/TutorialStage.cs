/// <summary>One row of a tutorial's table: what is said before one action of the player, and which action is accepted.</summary>
public sealed class TutorialStage
{
    /// <summary>The stage runs when the action phase ends, and asks for no action.</summary>
    public bool EndsActionPhase { get; init; }

    /// <summary>Shown first, in order. The player closes each.</summary>
    public TutorialStep[] Explanations { get; init; } = [];

    /// <summary>The stage ends without a call of <see cref="UIBaseBoard.HideTutorialDialog"/>.</summary>
    public bool SkipsHide { get; init; }

    /// <summary>Stays on screen while the player acts. Null ends the stage after its explanations.</summary>
    public TutorialStep? Instruction { get; init; }

    /// <summary>How long the instruction is shown before the board takes input.</summary>
    public float PauseSeconds { get; init; }

    /// <summary>The only action that reaches the match, with its card id. Null accepts any.</summary>
    public (Player.ActionType Action, int Card)? Expected { get; init; }

    /// <summary>The response to playing another card. Null uses <see cref="WrongAction"/>.</summary>
    public TutorialStep? WrongCard { get; init; }

    /// <summary>The response to any other wrong action. Null shows none.</summary>
    public TutorialStep? WrongAction { get; init; }

    /// <summary>Whether the instruction is shown again after a wrong action.</summary>
    public bool RepeatsInstruction { get; init; } = true;

    /// <summary>Whether the action is the expected one. The card id only counts for playing a card.</summary>
    public bool Accepts(Player.ActionType action, int card) =>
        Expected is not { } expected || (action == expected.Action && (action != Player.ActionType.Play || card == expected.Card));

    /// <summary>The dialog that answers a refused action, or null.</summary>
    public TutorialStep? ResponseTo(Player.ActionType action) => action == Player.ActionType.Play ? WrongCard ?? WrongAction : WrongAction;
}
