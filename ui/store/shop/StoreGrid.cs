using System.Numerics;

/// <summary>
/// Places the tiles of a directory: a leading product, then products above directories. Tiles of one kind form one larger row.
/// </summary>
internal static class StoreGrid
{
    public const float Height = 604;
    public const float LeadingWidth = 472;
    public const float TileWidth = 228;
    public const float ProductHeight = 372;
    public const float DirectoryHeight = 212;

    private const float Margin = 30;
    private const float Top = 24;
    private const float Gap = 16;
    private const float SingleRowScale = 1.22f;

    /// <summary>Places the active children of <paramref name="container"/>, in their order, and makes it as wide as they need.</summary>
    /// <param name="windowWidth">Tiles that fit into it are centred.</param>
    public static void Arrange(SceneObject container, float windowWidth)
    {
        List<SceneObject> shown = [.. container.Children.Where(static tile => tile.IsActive)];
        var leading = shown.FirstOrDefault(static tile => tile.Rect.Width == LeadingWidth);
        List<SceneObject> products = [.. shown.Where(tile => tile != leading && tile.Get<StoreItemUI>() != null)];
        List<SceneObject> directories = [.. shown.Where(static tile => tile.Get<StoreDirectoryUI>() != null)];

        var isSingleRow = products.Count == 0 || directories.Count == 0;
        var scale = isSingleRow ? SingleRowScale : 1;
        var pitch = TileWidth * scale + Gap;
        var leadingSpace = leading is null ? 0 : LeadingWidth + Gap + 4;
        var width = leadingSpace + Math.Max(products.Count, directories.Count) * pitch - Gap;
        var left = Math.Max(Margin, (windowWidth - width) / 2);
        container.Rect.Width = width + 2 * left;

        leading?.Rect.AnchoredPosition = new Vector2(left, -Top);
        PlaceRow(products, isSingleRow ? (Height - ProductHeight * scale) / 2 : 0);
        PlaceRow(directories, isSingleRow ? (Height - DirectoryHeight * scale) / 2 : Height - DirectoryHeight);

        void PlaceRow(List<SceneObject> tiles, float y)
        {
            foreach (var (index, tile) in tiles.Index())
            {
                tile.Rect.AnchoredPosition = new Vector2(left + leadingSpace + index * pitch, -Top - y);
                tile.Placement.LocalScale = new Vector3(scale);
            }
        }
    }
}
