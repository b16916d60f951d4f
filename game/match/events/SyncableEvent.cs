namespace Events;

public enum EventType
{
    Play,
    Health,
    Ability,
    Rotate,
    Restart,
    Active,
    Limbo,
    BeginBuffPhase,
    PostBuffRotate,
    EndBuffPhase,
    Played,
    UsedAbility,
    Action,
    AddBuff,
    RemoveBuff,
    SwapBuffs,
    ExchangeBuff,
    Discard,
    AddToHand,
    RemoveFromHand,
    MoveCard,
    MoveBuffToBuff,
    MoveFromCardStore,
    MoveToCardStore,
    Draw,
    BeginAttack,
    BeginHeal,
    ModifyDamage,
    DamageCap,
    SetHealth,
    EndAttack,
    EndHeal,
    Death,
    Emote,
    Shuffle,
}

/// <summary>One thing that happened on the board, small enough to be sent to every seat and played there.</summary>
public sealed partial class SyncableEvent
{
    public EventType Type { get; set; }

    public int Player { get; set; }

    /// <summary>The card's number among that player's cards.</summary>
    public int CardID { get; set; }

    /// <summary>The card's definition, or the emote.</summary>
    public int AssetID { get; set; }

    public int Value { get; set; }

    public byte SmallValue { get; set; }

    public override string ToString() => $"{Type} player {Player} card {CardID}/{AssetID} value {Value}/{SmallValue}";
}
