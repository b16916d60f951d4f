using Newtonsoft.Json;

namespace Art;

/// <summary>A layer of an image. The key "draw" in the art files names its type.</summary>
[JsonConverter(typeof(LayerConverter))]
public abstract record Layer
{
    public abstract void Draw(Picture picture);
}
