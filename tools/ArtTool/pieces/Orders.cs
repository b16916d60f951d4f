namespace Art;

/// <summary>The six orders, those without one, and what belongs to them.</summary>
public static class Orders
{
    public static readonly IReadOnlyDictionary<string, (string Ramp, string Icon)> All = new Dictionary<string, (string, string)>
    {
        ["astral"] = ("#0A0824 #221C64 #4A3CC0 #8C7CFF #E0DCFF", "moon-orbit"),
        ["dread"] = ("#16020C #4A0A2C #9A1C58 #E05C94 #FFD0E4", "horned-skull"),
        ["mountain"] = ("#180502 #501406 #B03C12 #F0803C #FFDCB0", "mountains"),
        ["nature"] = ("#031006 #0C3C18 #22802C #6CC850 #E8FFC0", "oak-leaf"),
        ["storm"] = ("#02101C #083C5C #1280B8 #54C8F0 #D8F8FF", "lightning-storm"),
        ["tech"] = ("#120C02 #443208 #A07C14 #E8C444 #FFF8C8", "gears"),
        ["none"] = ("#0A0A0E #26262E #5C5C66 #A0A0A8 #ECECF0", "card-joker"),
    };

    /// <summary>Element: its order and its sign.</summary>
    public static readonly IReadOnlyDictionary<string, (string Order, string Icon)> Elements = new Dictionary<string, (string, string)>
    {
        ["gravity"] = ("astral", "orbital"),
        ["lunar"] = ("astral", "moon"),
        ["solar"] = ("astral", "sun"),
        ["death"] = ("dread", "death-skull"),
        ["poison"] = ("dread", "bubbling-flask"),
        ["shadow"] = ("dread", "cowled"),
        ["crystal"] = ("mountain", "crystal-growth"),
        ["earth"] = ("mountain", "peaks"),
        ["fire"] = ("mountain", "flame"),
        ["animals"] = ("nature", "paw"),
        ["forest"] = ("nature", "three-leaves"),
        ["soul"] = ("nature", "spark-spirit"),
        ["air"] = ("storm", "whirlwind"),
        ["lightning"] = ("storm", "power-lightning"),
        ["water"] = ("storm", "drop"),
        ["explosives"] = ("tech", "unlit-bomb"),
        ["mechanical"] = ("tech", "cog"),
        ["time"] = ("tech", "hourglass"),
        ["unaligned"] = ("none", "hand"),
        ["any"] = ("none", "polar-star"),
    };
}
