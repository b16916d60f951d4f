/// <summary>
/// The world's slots through which the board's widgets report the player's input. The board view fills them while it waits
/// for something; an empty slot means that the input is not wanted now.
/// </summary>
public sealed class BoardInput
{
    /// <summary>Seat, runtime id and asset id. A filled slot is also the permission to play a card.</summary>
    public Action<int, int, int>? sCardDroppedOnBuffLaneCallback;

    /// <summary>Seat, runtime id and asset id.</summary>
    public Action<int, int, int>? sHeroClickedCallback;

    /// <summary>Seat, runtime id and asset id.</summary>
    public Action<int, int, int>? sBufflaneCardClickedCallback;
    public Action? sPassClickedCallback;

    /// <summary>Seat and the two runtime ids.</summary>
    public Action<int, int, int>? sExchangeCardsInHandCallback;
    public Action? sQuitCallback;

    /// <summary>The player handles a card of the hand.</summary>
    public Action? sInteractionCallback;

    /// <summary>The player looks at the hero of this seat.</summary>
    public Action<int>? sHeroInteractionCallback;

    /// <summary>The player looks at a lane card: seat, runtime id and asset id.</summary>
    public Action<int, int, int>? sBuffInteractionCallback;

    public static BoardInput Instance => World.Current.Get<BoardInput>();

    /// <summary>Empties all slots, which would otherwise keep an unloaded board and its textures in memory.</summary>
    public void Clear()
    {
        ClearActionSlots();
        sExchangeCardsInHandCallback = null;
        sQuitCallback = null;
        sInteractionCallback = null;
        sHeroInteractionCallback = null;
        sBuffInteractionCallback = null;
    }

    /// <summary>Empties the slots that belong to a request for an action.</summary>
    public void ClearActionSlots()
    {
        sCardDroppedOnBuffLaneCallback = null;
        sHeroClickedCallback = null;
        sBufflaneCardClickedCallback = null;
        sPassClickedCallback = null;
    }
}
