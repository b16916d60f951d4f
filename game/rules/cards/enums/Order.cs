namespace CardData;

public enum Order
{
    Unaligned,
    Astral,
    Dread,
    Mountain,
    Nature,
    Storm,
    Tech,
    Any,
    None,
}
