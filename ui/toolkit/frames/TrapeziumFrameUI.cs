using System.Numerics;

/// <summary>A panel with a border, made of five shapes that share one slant.</summary>
public sealed class TrapeziumFrameUI : Component, ISizeListener
{
    /// <summary>The skin that is applied when the frame is created.</summary>
    public TrapeziumFrameSkin? defaultSkin;

    /// <summary>The slant of the left side: how far its top is indented, as a fraction of the height.</summary>
    public float leftIndent = 0.3f;

    /// <summary>The slant of the right side: how far its bottom is indented, as a fraction of the height.</summary>
    public float rightIndent = 0.3f;

    public float topBarThickness = 4;
    public float bottomBarThickness = 4;
    public float leftBarThickness = 5;
    public float rightBarThickness = 5;

    /// <summary>The background, then the right, top, left and bottom bars.</summary>
    public Trapezium[] frameElements { get; init; } =
    [
        new(),
        new() { ReceivesPointer = false },
        new() { ReceivesPointer = false },
        new() { ReceivesPointer = false },
        new() { ReceivesPointer = false },
    ];

    public TrapeziumFrameSkin? currentSkin { get; private set; }

    /// <summary>A frame with its five shapes; what stands in it follows them.</summary>
    public SceneObject Tree(string name, RectPlacement rect, params SceneObject[] children) =>
        new(name)
        {
            Rect = rect,
            Components = [this],
            Children =
            [
                .. frameElements.Select(static element => new SceneObject("Frame") { Rect = Rects.Fill(), Components = [element] }),
                .. children,
            ],
        };

    /// <summary>Applies a skin. Applying the current one again does nothing, so a screen can call this on every refresh.</summary>
    public void ApplySkin(TrapeziumFrameSkin? skin)
    {
        if (ReferenceEquals(skin, currentSkin) || skin is null)
            return;
        foreach (var (element, colors) in frameElements.Zip(skin.Parts))
            element.SetColors(colors[0], colors[1], colors[2], colors[3]);
        currentSkin = skin;
    }

    public void OnSizeChanged()
    {
        // A frame that only holds the state of a carved button has no shapes.
        if (!frameElements[0].HasObject)
            return;
        UpdateIndent();
        UpdateBorder();
    }

    public void UpdateIndent()
    {
        var (l, r) = (leftIndent, rightIndent);
        var ground = frameElements[0];
        var right = frameElements[1];
        var top = frameElements[2];
        var left = frameElements[3];
        var bottom = frameElements[4];
        ground.IndentPercentOfHeightTopLeft = Positive(l);
        ground.IndentPercentOfHeightBottomLeft = Positive(-l);
        ground.IndentPercentOfHeightTopRight = Positive(-r);
        ground.IndentPercentOfHeightBottomRight = Positive(r);
        right.IndentPercentOfHeightTopLeft = r;
        right.IndentPercentOfHeightTopRight = Positive(-r);
        right.IndentPercentOfHeightBottomRight = Positive(r);
        top.IndentPercentOfHeightBottomLeft = -l;
        top.IndentPercentOfHeightBottomRight = r;
        left.IndentPercentOfHeightTopLeft = Positive(l);
        left.IndentPercentOfHeightBottomLeft = Positive(-l);
        left.IndentPercentOfHeightBottomRight = l;
        bottom.IndentPercentOfHeightTopLeft = l;
        bottom.IndentPercentOfHeightTopRight = -r;
    }

    public void UpdateBorder()
    {
        var (l, r) = (leftIndent, rightIndent);
        var (width, height) = (this.Rect.Width, this.Rect.Height);
        var right = frameElements[1].Rect;
        var top = frameElements[2].Rect;
        var left = frameElements[3].Rect;
        var bottom = frameElements[4].Rect;
        right.OffsetMin = new Vector2(width - height * Positive(r) - rightBarThickness * (1 + Math.Abs(r)), 0);
        left.OffsetMax = new Vector2(height * Positive(l) + leftBarThickness * (1 + Math.Abs(l)) - width, 0);
        top.OffsetMin = new Vector2(height * Positive(l), height - topBarThickness);
        top.OffsetMax = new Vector2(-height * Positive(-r), 0);
        bottom.OffsetMin = new Vector2(height * Positive(-l), 0);
        bottom.OffsetMax = new Vector2(-height * Positive(r), bottomBarThickness - height);
    }

    protected override void OnCreated()
    {
        ApplySkin(currentSkin ?? defaultSkin);
        OnSizeChanged();
    }

    private static float Positive(float value) => Math.Max(value, 0);
}
