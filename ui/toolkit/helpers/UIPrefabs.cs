/// <summary>Templates that are known by a number. They are code, and so is their table.</summary>
public static class UIPrefabs
{
    /// <summary>The rig that draws the faces of cards.</summary>
    public const int CardCamera = 1;

    private static readonly Template?[] data = [null, CardCam.Template];

    public static int Count => data.Length;

    public static Template? Item(int index) => data[index];
}
