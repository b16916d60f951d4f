namespace Engine.UI;

/// <summary>
/// Puts draw lists on a screen. Calls come on the main thread: <see cref="Begin"/>, <see cref="Draw"/> for each pass in
/// order, <see cref="End"/>. Between two passes the hooks of the camera that has just drawn may copy its target.
/// </summary>
public interface IRenderer
{
    void Begin(DrawList list);

    void Draw(DrawList list, in CameraPass pass);

    void End(DrawList list);

    /// <summary>Copies a drawn picture into a texture of the same size, with its smaller versions if it has some.</summary>
    void Copy(RenderTexture from, PixelTexture into);

    /// <summary>Reads a drawn picture back into memory, the lowest row first.</summary>
    void Read(RenderTexture from, Span<Color32> into);
}
