/// <summary>The colours that every screen shares.</summary>
public static class Palette
{
    public static readonly Color32 Cream = Color32.Parse("#F3E8D2");
    public static readonly Color32 Quiet = Color32.Parse("#CBB890");
    public static readonly Color32 OnGold = Color32.Parse("#2C1206");
    public static readonly Color32 Number = Color32.Parse("#FFF6E0");
    public static readonly Color32 Hairline = Color32.Parse("#CAA05A");
    public static readonly Color32 Gold = Color32.Parse("#F6CC62");

    /// <summary>A price that is too high, a count that is wrong.</summary>
    public static readonly Color32 Warning = Color32.Parse("#FF6060");

    /// <summary>Darkens what lies behind a dialog.</summary>
    public static readonly Color32 Scrim = Color32.Parse("#05030C");

    /// <summary>The highlight on a gold edge.</summary>
    public static readonly Color32 GoldLight = Color32.Parse("#FFF0B8B0");

    /// <summary>Night-dark lacquer, the ground of panels.</summary>
    public static readonly Color32 Panel = Color32.Parse("#0E0A18");
    public static readonly Color32 PanelLight = Color32.Parse("#221A36");

    /// <summary>Oxblood lacquer, the ground of the table.</summary>
    public static readonly Color32 Table = Color32.Parse("#2A0F18");
    public static readonly Color32 TableLight = Color32.Parse("#5A1C28");
}
