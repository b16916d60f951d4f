/// <summary>The picture behind a screen or the board.</summary>
public static class Backdrop
{
    /// <summary>Declares a picture that covers its parent, normally the whole window, without being stretched.</summary>
    /// <param name="dim">How much darker than the picture it is drawn, from 0 to 1.</param>
    public static SceneObject Create(Sprite picture, float dim = 0) =>
        new("Backdrop")
        {
            Rect = Rects.Fill(),
            Components = [new CoverImage(picture) { Color = new Color(1 - dim, 1 - dim, 1 - dim), ReceivesPointer = false }],
        };
}
