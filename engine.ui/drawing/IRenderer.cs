namespace Engine.UI;

/// <summary>
/// Renders draw lists. All calls come on the main thread: <see cref="Begin"/>, <see cref="Draw"/> for each pass in order, then
/// <see cref="End"/>. Between two passes a <see cref="Camera.Drawn"/> handler may copy the camera's target.
/// </summary>
public interface IRenderer
{
    void Begin(DrawList list);

    void Draw(DrawList list, in CameraPass pass);

    void End(DrawList list);

    /// <summary>Copies a render texture into a texture of the same size, and builds its mipmaps if it has any.</summary>
    void Copy(RenderTexture from, PixelTexture into);

    /// <summary>Reads a render texture back into memory, bottom row first.</summary>
    void Read(RenderTexture from, Span<Color32> into);

    /// <summary>
    /// Frees the textures that nothing refers to, and returns spare memory to the system. It can take several frames' time.
    /// </summary>
    void FreeUnusedTextures() { }
}
