/// <content>The settings for how the sprite is mapped onto the strip, and for its colour.</content>
public sealed partial class UISplineSprite
{
    public UVType type
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the UV window snaps to the cells of a sprite sheet.</summary>
    public GridType gridType
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The number of steps of the UV window: one less than the number of cells.</summary>
    public int gridX
    {
        get;
        set => Set(ref field, value);
    } = 8;

    /// <inheritdoc cref="gridX"/>
    public int gridY
    {
        get;
        set => Set(ref field, value);
    } = 8;

    /// <summary>The position of the UV window, from 0 to 1.</summary>
    public float windowX
    {
        get;
        set => Set(ref field, value, 0, 1);
    } = 1;

    /// <inheritdoc cref="windowX"/>
    public float windowY
    {
        get;
        set => Set(ref field, value, 0, 1);
    } = 1;

    /// <summary>How many times the UV window fits into the sprite.</summary>
    public float windowZoomX
    {
        get;
        set => Set(ref field, value, 1, 16);
    } = 1;

    /// <inheritdoc cref="windowZoomX"/>
    public float windowZoomY
    {
        get;
        set => Set(ref field, value, 1, 64);
    } = 1;

    /// <summary>Whether the window's position counts from the other end.</summary>
    public bool invertX
    {
        get;
        set => Set(ref field, value);
    }

    /// <inheritdoc cref="invertX"/>
    public bool invertY
    {
        get;
        set => Set(ref field, value);
    }

    public bool flipX
    {
        get;
        set => Set(ref field, value);
    }

    public bool flipY
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the sprite is rotated by 90 degrees along the strip.</summary>
    public bool rot90
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Repeats the picture after each <see cref="tileDivisions"/> quads.</summary>
    public bool TiledX
    {
        get;
        set => Set(ref field, value);
    }

    public int tileDivisions
    {
        get;
        set => Set(ref field, Math.Clamp(value, 1, 256));
    } = 64;

    public bool UseGradient
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Multiplied by the graphic's colour.</summary>
    public Gradient Gradient
    {
        get;
        set => Set(ref field, value);
    } = new();

    public GradientDir GradientDirection
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Spreads the gradient over the rectangle, from the top or left. Otherwise each quad blends its first and last colour.</summary>
    public bool NormalisedGradient
    {
        get;
        set => Set(ref field, value);
    }
}
