using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>What a <see cref="RoomSource"/> films. The floor lies at y = 0, and y points down.</summary>
/// <param name="Panels">There is no depth test: later panels are drawn over earlier ones.</param>
/// <param name="PoseAt">The camera's true pose at a time in seconds; null while its lens is covered.</param>
public sealed record RoomScene(IReadOnlyList<RoomPanel> Panels, Func<double, CameraPose?> PoseAt)
{
    public const float TableHeight = 0.75f;

    private const float HalfWidth = 2.2f;
    private const float WallHeight = 2.6f;
    private const float RoomPixelsPerMetre = 200;
    private const float TablePixelsPerMetre = 450;

    private static readonly Vector2 TableSize = new(1.3f, 0.8f);

    public Lens Lens { get; init; } = new();

    /// <summary>The middle of the table's top, which is the middle of the room.</summary>
    public static Vector3 TableCentre => new(0, -TableHeight, 0);

    /// <summary>A square room with a tiled floor, posters on its walls, and a table with leaflets and a box on it.</summary>
    public static List<RoomPanel> Furnish(int seed)
    {
        var textures = new RoomTextures(seed);
        var width = (int)(2 * HalfWidth * RoomPixelsPerMetre);
        List<RoomPanel> panels =
        [
            RoomPanel.Lying(textures.PaintFloor(width, width, tilePixels: 110), Vector3.Zero, new Vector2(2 * HalfWidth)),
        ];
        for (var side = 0; side < 4; side++)
        {
            var turn = Quaternion.About(Vector3.UnitY, 90 * side);
            var corner = Vector3.Transform(new Vector3(-HalfWidth, -WallHeight, HalfWidth), turn);
            var picture = textures.PaintWall(width, (int)(WallHeight * RoomPixelsPerMetre));
            panels.Add(new RoomPanel(picture, corner, Vector3.Transform(Vector3.UnitX * 2 * HalfWidth, turn), Vector3.UnitY * WallHeight));
        }
        AddTable(panels, textures);
        return panels;
    }

    private static void AddTable(List<RoomPanel> panels, RoomTextures textures)
    {
        var darkWood = RoomTextures.PaintPlain(new SKColor(0x4A, 0x30, 0x1A));
        foreach (var (x, z) in new[] { (-1, 1), (1, 1), (-1, -1), (1, -1) })
        {
            var top = TableCentre + new Vector3(x * TableSize.X, 0, z * TableSize.Y) * 0.44f;
            AddBox(panels, RoomPanel.Lying(darkWood, top, new Vector2(0.05f)), TableHeight, darkWood);
        }
        var pixels = TableSize * TablePixelsPerMetre;
        var wood = WoodTexture.Paint((int)pixels.X, (int)pixels.Y).ToSkia();
        AddBox(panels, RoomPanel.Lying(wood, TableCentre, TableSize), height: 0.04f, darkWood);

        foreach (var (x, z, degrees) in new[] { (-0.45f, 0.18f, 12), (-0.25f, -0.2f, -20), (0.02f, 0.22f, 80), (0.4f, -0.2f, 35) })
            panels.Add(
                RoomPanel.Lying(textures.PaintPrint(95, 135), TableCentre + new Vector3(x, 0, z), new Vector2(0.21f, 0.3f), degrees)
            );
        const float BoxHeight = 0.14f;
        var lid = RoomPanel.Lying(
            textures.PaintPrint(90, 70),
            TableCentre + new Vector3(0.42f, -BoxHeight, 0.2f),
            new Vector2(0.2f, 0.16f),
            -25
        );
        AddBox(panels, lid, BoxHeight, textures.PaintPrint(90, 64));
    }

    private static void AddBox(List<RoomPanel> panels, RoomPanel top, float height, SKImage sides)
    {
        Vector3[] corners = [top.Corner, top.Corner + top.Down, top.Corner + top.Down + top.Right, top.Corner + top.Right];
        for (var i = 0; i < corners.Length; i++)
            panels.Add(new RoomPanel(sides, corners[i], corners[(i + 1) % corners.Length] - corners[i], Vector3.UnitY * height));
        panels.Add(top);
    }
}
