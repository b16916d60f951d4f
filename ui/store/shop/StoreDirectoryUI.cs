using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>The tile of a directory of the store.</summary>
public sealed class StoreDirectoryUI : Component
{
    private readonly Label nameText = new() { Wraps = false };
    private readonly Label subNameText = new();
    private readonly UIUnseenBadge unseenEntries = new() { unseenEntryCount = new() };

    public Button Button { get; } = new();

    public StorePicture MainImage { get; } = new(new CoverImage { CornerRadius = StoreTile.CornerRadius });

    public SceneObject Build()
    {
        var arrow = Kit.Icon("chevron", Center(26, 26, x: 90, y: -72));
        arrow.Placement.LocalScale = new Vector3(-1, 1, 1);
        var tile = StoreTile.Build(
            StoreGrid.TileWidth,
            StoreGrid.DirectoryHeight,
            Button,
            "tile-frame",
            Kit.Badge(At(1, 1, 34, 34, 9, 11), unseenEntries),
            MainImage.Build(Top(170)),
            StoreTile.FadeIntoPlate(FromTopLeft(0, 112, StoreGrid.TileWidth, 59)),
            Kit.Title(nameText, FromTopLeft(16, 150, 172, 32), 25, alignment: TextAlignment.MiddleLeft),
            ScreenParts.Caption(subNameText, FromTopLeft(16, 180, 172, 20), 14, TextAlignment.MiddleLeft),
            arrow
        );
        tile.Add(this);
        return tile;
    }

    public void UpdateDirectoryData(StoreLayoutEntry entry, string language)
    {
        Object.Name = entry.Id;
        nameText.ShowInCapitals(entry.TryGetName(language, out var name) ? name : null);
        subNameText.ShowInCapitals(entry.TryGetSubName(language, out var subName) ? subName : null);
        MainImage.Rotate(entry);
    }

    public void UpdateUnseenCount(int count) => unseenEntries.BadgeCount = count;
}
