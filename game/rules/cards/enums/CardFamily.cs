namespace CardData;

public enum CardFamily
{
    None,
    Beast,
    Burrowkin,
    Elemental,
    Insectoid,
    Tinkerling,
    Location,
    Machine,
    Robot,
    Gloamling,
    Undead,
}
