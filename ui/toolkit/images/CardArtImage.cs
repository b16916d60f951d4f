/// <summary>
/// Shows a part of a card's art, cropped to its rectangle; a hero cut-out is fitted inside instead. It draws nothing while the
/// art loads, and never the art of the card it showed before.
/// </summary>
public sealed class CardArtImage : CoverImage
{
    private bool isRequested;

    public CardArtImage() => ReceivesPointer = false;

    public CardArtShape Shape
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The id of the card definition, or null for none.</summary>
    public int? CardID
    {
        get;
        set => Change(ref field, value);
    }

    protected override void OnEnabled() => Request();

    protected override void OnDisabled()
    {
        // A hidden list would keep the art of every entry in memory. Cut-outs stay, because no cache would bring them back at once.
        if (CardID is null || Shape == CardArtShape.HeroCutOut)
            return;
        Sprite = null;
        isRequested = false;
    }

    protected override void Build(Mesh mesh)
    {
        if (Sprite is not { } sprite)
            return;
        if (Shape != CardArtShape.HeroCutOut)
        {
            base.Build(mesh);
            return;
        }

        var rect = this.Rect.Local;
        var size = sprite.Size * Math.Min(rect.Width / sprite.Size.X, rect.Height / sprite.Size.Y);
        mesh.AddRect(new Rect(rect.Center.X - size.X / 2, rect.YMin, size.X, size.Y), sprite.Uv, (Color32)Color);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Sprite = null;
        isRequested = false;
        if (IsLive)
            Request();
    }

    private void Request()
    {
        if (isRequested || CardID is not { } id)
            return;
        isRequested = true;
        var shape = Shape;
        World
            .Get<CardSprites>()
            .Request(
                id,
                shape,
                sprite =>
                {
                    if (this != null && CardID == id && Shape == shape)
                        Sprite = sprite;
                }
            );
    }
}
