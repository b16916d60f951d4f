using System.Numerics;

namespace Engine.UI;

/// <summary>The widths of the four edges of something.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    public float Horizontal => Left + Right;

    public float Vertical => Top + Bottom;

    public static implicit operator Edges(float all) => new(all);
}

/// <summary>A picture that may be a part of a larger texture.</summary>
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

    /// <summary>In pixels of the texture, from its lower left.</summary>
    public Rect Area { get; }

    /// <summary>The same as fractions of the texture.</summary>
    public Rect Uv { get; }

    /// <summary>In pixels: the edges that keep their width when the picture is drawn sliced.</summary>
    public Edges Border { get; init; }

    /// <summary>How many pixels make one unit of the layout. Art for fine screens has more than one.</summary>
    public float PixelsPerUnit { get; init; } = 1;

    /// <summary>In units of the layout.</summary>
    public Vector2 Size => Area.Size / PixelsPerUnit;

    public override string ToString() => Name.Length > 0 ? Name : $"{Area.Width}x{Area.Height} of {Texture}";
}
