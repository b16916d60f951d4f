using System.Numerics;

namespace Engine.UI;

/// <summary>A width for each side of a rectangle, such as a padding or a border.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    public float Horizontal => Left + Right;

    public float Vertical => Top + Bottom;

    public static implicit operator Edges(float all) => new(all);
}

/// <summary>A rectangular part of a texture, or all of it.</summary>
public sealed class Sprite
{
    public Sprite(Texture texture, Rect? area = null)
    {
        Texture = texture;
        Area = area ?? new Rect(0, 0, texture.Width, texture.Height);
        Uv = new Rect(Area.X / texture.Width, Area.Y / texture.Height, Area.Width / texture.Width, Area.Height / texture.Height);
    }

    public string Name { get; init; } = "";

    public Texture Texture { get; }

    /// <summary>The sprite's rectangle in texture pixels, from the bottom left.</summary>
    public Rect Area { get; }

    /// <summary><see cref="Area"/> in texture coordinates.</summary>
    public Rect Uv { get; }

    /// <summary>The nine-slice border, in pixels.</summary>
    public Edges Border { get; init; }

    /// <summary>The number of texture pixels in one layout unit.</summary>
    public float PixelsPerUnit { get; init; } = 1;

    /// <summary>The sprite's size in layout units.</summary>
    public Vector2 Size => Area.Size / PixelsPerUnit;

    public override string ToString() => Name.Length > 0 ? Name : $"{Area.Width}x{Area.Height} of {Texture}";
}
