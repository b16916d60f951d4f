using System.Numerics;

namespace Engine.UI;

/// <summary>What a world shows itself on. The window keeps it true; tests set it by hand.</summary>
public sealed class Screen
{
    /// <summary>Of the picture, in pixels.</summary>
    public Vector2 Size { get; set; } = new(1280, 720);

    /// <summary>Of the window or, in full screen, of the display: what the picture measures at a scale of 1.</summary>
    public Vector2 NativeSize { get; set; } = new(1280, 720);

    /// <summary>The part of the window's pixels, on each side, that the picture has. The window enlarges a smaller one.</summary>
    public float Scale
    {
        get;
        set => field = float.IsNaN(value) ? field : Math.Clamp(value, 0.1f, 1);
    } = 1;

    /// <summary>Times a second that the display shows a new picture.</summary>
    public int RefreshRate { get; set; } = 60;

    public bool IsFullScreen { get; set; }

    /// <summary>The part that no notch or rounded corner covers, in pixels from the lower left; absent when nothing is covered.</summary>
    public Rect? SafeArea { get; set; }

    public float DotsPerInch { get; set; } = 96;

    /// <summary>Absent in a world that nobody looks at; everything but drawing then works the same.</summary>
    public IRenderer? Renderer { get; set; }
}
