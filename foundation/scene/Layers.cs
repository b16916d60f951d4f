/// <summary>The named layers of scene objects, as bits and as masks for queries.</summary>
public static class Layers
{
    public const int DefaultBit = 0;
    public const int WaterBit = 4;
    public const int UIBit = 5;
    public const int TerrainBit = 8;
    public const int DefaultMask = 1 << DefaultBit;
    public const int WaterMask = 1 << WaterBit;
    public const int UIMask = 1 << UIBit;
    public const int TerrainMask = 1 << TerrainBit;

    /// <summary>Returns the number of a layer. An unknown name is logged and gives -1.</summary>
    public static int NameToLayer(string name)
    {
        switch (name)
        {
            case "Default":
                return DefaultBit;
            case "Water":
                return WaterBit;
            case "UI":
                return UIBit;
            case "Terrain":
                return TerrainBit;
            default:
                World.Current.Log.Write(LogType.Error, $"Unknown layer '{name}'!");
                return -1;
        }
    }
}
