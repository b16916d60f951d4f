namespace Engine.UI;

/// <summary>Draws a texture without a sprite, such as a camera frame or a card face.</summary>
public sealed class RawImage : Graphic
{
    private Texture? shown;

    public RawImage() { }

    public RawImage(Texture? picture) => shown = picture;

    public Texture? Picture
    {
        get => shown;
        set => shown = value;
    }

    /// <summary>The part of the texture that is drawn, in texture coordinates.</summary>
    public Rect Uv
    {
        get;
        set => Set(ref field, value);
    } = new(0, 0, 1, 1);

    protected internal override Texture? Texture => shown;

    protected override void Build(Mesh mesh) => mesh.AddRect(this.Rect.Local, Uv, (Color32)Color);
}
