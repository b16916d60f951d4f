namespace Tarvel.Vision;

/// <summary>Keeps points about 20 pixels apart. That spreads them over the frame and bounds their number.</summary>
internal sealed class SpacingGrid(GrayImage image)
{
    private const int CellsAcross = 120;
    private const int ReachCells = 3;

    private readonly float cellPixels = (float)Math.Max(image.Width, image.Height) / CellsAcross;
    private readonly bool[] isTaken = new bool[CellsAcross * CellsAcross];

    /// <summary>False outside the frame too.</summary>
    public bool IsFree(Vector2 pixel) =>
        image.Contains(pixel, Corners.MarginPixels) && !isTaken[(int)(pixel.Y / cellPixels) * CellsAcross + (int)(pixel.X / cellPixels)];

    public void Take(Vector2 pixel)
    {
        var column = (int)(pixel.X / cellPixels);
        var row = (int)(pixel.Y / cellPixels);
        for (var y = Math.Max(0, row - ReachCells); y <= Math.Min(CellsAcross - 1, row + ReachCells); y++)
        for (var x = Math.Max(0, column - ReachCells); x <= Math.Min(CellsAcross - 1, column + ReachCells); x++)
            isTaken[y * CellsAcross + x] = true;
    }
}
