namespace Art;

/// <summary>The colour ramp and icon of each order, and of unaligned cards.</summary>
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

    /// <summary>The order's colour under white digits and signs. Gold is too bright for them, so Tech's enamel is a dark bronze.</summary>
    public static Ramp EnamelOf(string order) => order == "tech" ? "#0C0802 #302206 #6C500C #B08C24 #F0DC90" : All[order].Ramp;
}
