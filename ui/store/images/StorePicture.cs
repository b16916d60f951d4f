using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>The picture on a tile or on the product screen. While it has none, it shows a gift on the placeholder.</summary>
public sealed class StorePicture(CoverImage image)
{
    private SceneObject gift = null!;
    private string? url;

    /// <summary>Null while the placeholder is shown.</summary>
    public Sprite? Sprite { get; private set; }

    public SceneObject Build(RectPlacement rect)
    {
        image.ReceivesPointer = false;
        gift = Kit.Icon("gift", Stretch(0.5f, 0.5f, 0.25f, 0.2f));
        var picture = new SceneObject("Picture")
        {
            Rect = Fill(),
            Components = [image],
            Children = [gift],
        };
        Show(null);
        return new("Window")
        {
            Rect = rect,
            Components = [new RectMask()],
            Children = [picture],
        };
    }

    /// <summary>Leaves the top of the picture's place free, in layout units.</summary>
    public void LeaveTop(float height) => image.Rect.OffsetMax = new Vector2(0, -height);

    /// <summary>Shows the picture at a URL once it is there. Of overlapping loads, the last one counts.</summary>
    /// <param name="onDone">Called after success or failure, perhaps before this returns.</param>
    public void Load(string? imageUrl, Action? onDone = null)
    {
        if (imageUrl != url)
            Show(null);
        url = imageUrl;
        StoreImages.Request(
            imageUrl,
            sprite =>
            {
                if (image != null && url == imageUrl && sprite is not null)
                    Show(sprite);
                onDone?.Invoke();
            }
        );
    }

    /// <summary>Turns the picture by the "imageRotation" of a product or directory.</summary>
    public void Rotate(StoreMetaData source) =>
        image.Placement.LocalRotation = Quaternion.FromEuler(0, 0, source.GetMetaDataValueOrDefault<int>("imageRotation"));

    private void Show(Sprite? sprite)
    {
        Sprite = sprite;
        image.Sprite = sprite ?? StoreImages.Placeholder;
        gift.IsActive = sprite is null;
    }
}
