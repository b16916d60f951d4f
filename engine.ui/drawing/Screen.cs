using System.Numerics;

namespace Engine.UI;

/// <summary>What a world shows itself on. The window keeps it true; tests set it by hand.</summary>
public sealed class Screen
{
    /// <summary>In pixels.</summary>
    public Vector2 Size { get; set; } = new(1280, 720);

    /// <summary>The part that no notch or rounded corner covers, in pixels from the lower left; absent when nothing is covered.</summary>
    public Rect? SafeArea { get; set; }

    public float DotsPerInch { get; set; } = 96;

    /// <summary>Absent in a world that nobody looks at; everything but drawing then works the same.</summary>
    public IRenderer? Renderer { get; set; }
}
