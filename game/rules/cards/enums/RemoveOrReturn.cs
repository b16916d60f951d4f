namespace CardData;

public enum RemoveOrReturn
{
    None,
    Remove,
    Return,
}
