/// <summary>One seat's side of a running match: it moves the player's cards, runs its turns and asks its seat.</summary>
public sealed partial class Player
{
    /// <summary>A seat's answer when it is asked to act.</summary>
    public enum ActionType
    {
        None,
        Play,
        Draw,
        UseAbility1,
        UseAbility2,
        Forfeit,
    }

    /// <summary>What a player may pay combos with. The element bits are those of <see cref="ElementBits"/>.</summary>
    [Flags]
    public enum ComboFlags
    {
        None = 0,
        CanUseUnaligned = 1,
        HasAccessTo_Astral_Gravity = ElementBits.Astral_Gravity,
        HasAccessTo_Astral_Lunar = ElementBits.Astral_Lunar,
        HasAccessTo_Astral_Solar = ElementBits.Astral_Solar,
        HasAccessTo_Dread_Death = ElementBits.Dread_Death,
        HasAccessTo_Dread_Poison = ElementBits.Dread_Poison,
        HasAccessTo_Dread_Shadow = ElementBits.Dread_Shadow,
        HasAccessTo_Mountain_Crystal = ElementBits.Mountain_Crystal,
        HasAccessTo_Mountain_Earth = ElementBits.Mountain_Earth,
        HasAccessTo_Mountain_Fire = ElementBits.Mountain_Fire,
        HasAccessTo_Nature_Animals = ElementBits.Nature_Animals,
        HasAccessTo_Nature_Forest = ElementBits.Nature_Forest,
        HasAccessTo_Nature_Soul = ElementBits.Nature_Soul,
        HasAccessTo_Storm_Air = ElementBits.Storm_Air,
        HasAccessTo_Storm_Lightning = ElementBits.Storm_Lightning,
        HasAccessTo_Storm_Water = ElementBits.Storm_Water,
        HasAccessTo_Tech_Explosives = ElementBits.Tech_Explosives,
        HasAccessTo_Tech_Mechanical = ElementBits.Tech_Mechanical,
        HasAccessTo_Tech_Time = ElementBits.Tech_Time,
        AllAccess = (HasAccessTo_Tech_Time << 1) - 2,
    }

    public readonly int ID;
    public readonly PlayerState state;
    public readonly Board board;

    public Player(Board board, int id)
    {
        this.board = board;
        ID = id;
        state = new PlayerState(this);
    }

    public int HandSize => state.m_Hand.Count;

    public int DeckSize => state.m_Deck.Count;

    /// <summary>Writes a line to the match log. The text is built only if the log has a writer.</summary>
    public void Log(
        [System.Runtime.CompilerServices.InterpolatedStringHandlerArgument("")] MatchText message,
        EventLog.VerboseLevel verbosity = EventLog.VerboseLevel.Minimal
    )
    {
        if (message.IsWanted)
            board.EventLog.Log(message.Build(), verbosity);
    }

    public void Log(string message, EventLog.VerboseLevel verbosity = EventLog.VerboseLevel.Minimal) =>
        board.EventLog.Log(message, verbosity);

    public override string ToString() => state.hero?.Name ?? $"Player {ID + 1}";
}
