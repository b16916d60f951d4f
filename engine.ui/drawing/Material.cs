using System.Numerics;

namespace Engine.UI;

/// <summary>How a drawn colour is combined with the colour already in the target.</summary>
public enum Blend
{
    Over,
    Add,
    Multiply,
    Replace,
}

/// <summary>A shader with the values of its uniforms. Graphics that share a material can be batched.</summary>
public sealed class Material(Shader shader)
{
    public static readonly Material Default = new(Shader.Default);

    /// <summary>Adds light to what lies behind, for glows and sparks. Shared, so do not set values on it.</summary>
    public static readonly Material Additive = new(Shader.Default) { Blend = Blend.Add };

    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    public Shader Shader
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field = value;
            Version++;
        }
    } = shader;

    public Blend Blend { get; init; }

    /// <summary>Whether the depth test is on, so that nearer meshes hide this one.</summary>
    public bool UsesDepth { get; init; }

    /// <summary>Incremented whenever the shader, a value or a texture changes.</summary>
    public int Version { get; private set; }

    /// <summary>The uniforms by name. A float is stored in x, a vec2 in x and y, and so on.</summary>
    public IReadOnlyDictionary<string, Vector4> Values => values;

    public IReadOnlyDictionary<string, Texture> Textures => textures;

    /// <summary>Incremented whenever the pixels of one of its textures change.</summary>
    internal int TextureVersion
    {
        get
        {
            var sum = 0;
            foreach (var texture in textures.Values)
                sum += texture.Version;
            return sum;
        }
    }

    public void Set(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    public void Set(string name, Vector2 value) => Set(name, new Vector4(value, 0, 0));

    public void Set(string name, Color value) => Set(name, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(string name, Vector4 value)
    {
        if (values.TryGetValue(name, out var before) && before == value)
            return;
        values[name] = value;
        Version++;
    }

    public void Set(string name, Texture value)
    {
        if (textures.TryGetValue(name, out var before) && ReferenceEquals(before, value))
            return;
        textures[name] = value;
        Version++;
    }

    /// <summary>Returns a copy whose values can be changed without affecting this material.</summary>
    public Material Copy()
    {
        var copy = new Material(Shader) { Blend = Blend, UsesDepth = UsesDepth };
        foreach (var (name, value) in values)
            copy.values[name] = value;
        foreach (var (name, texture) in textures)
            copy.textures[name] = texture;
        return copy;
    }
}
