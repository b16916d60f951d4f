using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Draws text. Every character, including tags and spaces, has four vertices, clockwise from the top left, so those of character n
/// begin at index 4n. The quads of outlines and shadows follow after all letters, in the same order.
/// </summary>
public class Label : Graphic, ILayoutElement
{
    private readonly TextLayout layout = new();
    private float builtScale;
    private float lastScale;
    private Texture? atlas;
    private string? capitals;

    public Label() { }

    public Label(string text) => Text = text;

    public string Text
    {
        get;
        set
        {
            value ??= "";
            if (field == value)
                return;
            field = value;
            capitals = null;
            MarkText();
        }
    } = "";

    /// <summary>Draws the text in capitals and leaves <see cref="Text"/> as it is. Not for text with tags.</summary>
    public bool IsAllCaps
    {
        get;
        set
        {
            field = value;
            MarkText();
        }
    }

    /// <summary>The label's font. Null uses <see cref="Fonts.Default"/>.</summary>
    public Font? Font
    {
        get;
        set
        {
            if (!ReferenceEquals(field, value))
            {
                field = value;
                MarkText();
            }
        }
    }

    /// <summary>The font size, in layout units.</summary>
    public float Size
    {
        get;
        set
        {
            if (field != value && value > 0)
            {
                field = value;
                MarkText();
            }
        }
    } = 20;

    /// <summary>The font size down to which text shrinks to fit its rectangle. 0 turns shrinking off.</summary>
    public float SmallestSize
    {
        get;
        set => SetTextProperty(ref field, value);
    }

    public TextAlignment Alignment
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the text wraps at the width of the rectangle.</summary>
    public bool Wraps
    {
        get;
        set => SetTextProperty(ref field, value);
    } = true;

    /// <summary>Whether wrapped lines are made about equally long, instead of leaving the last one short.</summary>
    public bool Balances
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether text that does not fit ends with an ellipsis. Otherwise it runs over the edges of the rectangle.</summary>
    public bool Truncates
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The distance between baselines, as a multiple of <see cref="Size"/>. 0 uses the font's own.</summary>
    public float LineHeight
    {
        get;
        set => SetTextProperty(ref field, value);
    }

    /// <summary>Extra space after each letter, as a fraction of <see cref="Size"/>.</summary>
    public float Tracking
    {
        get;
        set => SetTextProperty(ref field, value);
    }

    /// <summary>Whether tags such as &lt;b&gt; are applied. Pass text from players through <see cref="RichText.Escape"/> first.</summary>
    public bool IsRich
    {
        get;
        set => SetTextProperty(ref field, value);
    } = true;

    /// <summary>The outline and shadow of the letters.</summary>
    public GlyphStyle Style
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The width of the text without wrapping, in layout units.</summary>
    public float PreferredWidth
    {
        get
        {
            UpdateLayout(Size);
            layout.Break(float.MaxValue);
            // Add a margin, so that rounding does not wrap the last word.
            return layout.Size.X + 0.02f;
        }
    }

    /// <summary>The height of the text at the rectangle's current width, in layout units.</summary>
    public float PreferredHeight
    {
        get
        {
            UpdateLayout(Size);
            layout.Break(Wraps ? this.Rect.Size.X : float.MaxValue);
            return layout.Size.Y;
        }
    }

    protected internal override Texture? Texture => atlas;

    LayoutSize ILayoutElement.Measure(int axis) => new(0, axis == Axes.X ? PreferredWidth : PreferredHeight);

    /// <summary>Returns the bounds of a range of characters in local space, for a caret or a highlight.</summary>
    public Rect RectOf(int first, int count)
    {
        Arrange();
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        var letters = layout.Letters;
        foreach (var line in layout.Lines)
        {
            var x = LeftOf(line);
            var top = Top - line.Top;
            for (var i = line.Start; i < line.End; i++)
            {
                if (i >= first && i < first + Math.Max(count, 1))
                {
                    var left = count == 0 ? CaretAt(line, i, x) : x + letters[i].Shift;
                    min = Vector2.Min(min, new Vector2(left, top - line.Height));
                    max = Vector2.Max(max, new Vector2(count == 0 ? left : left + letters[i].Advance, top));
                }
                x += letters[i].Advance;
            }
            // The caret can also be after the last character.
            if (first == line.End && line.End == letters.Length && min.X == float.MaxValue)
            {
                var end = CaretAt(line, first, x);
                min = new Vector2(end, top - line.Height);
                max = new Vector2(end, top);
            }
        }
        return min.X > max.X ? default : new Rect(min, max - min);
    }

    /// <summary>Whether the text begins with a letter that is read from the right, such as a Hebrew one.</summary>
    public bool IsRightToLeft
    {
        get
        {
            Arrange();
            return layout.Letters is [{ IsReversed: true }, ..];
        }
    }

    /// <summary>Returns the caret index nearest to a point in local space.</summary>
    public int IndexAt(Vector2 point)
    {
        Arrange();
        var letters = layout.Letters;
        foreach (var line in layout.Lines)
        {
            if (point.Y < Top - line.Top - line.Height && line.End < letters.Length)
                continue;
            var x = LeftOf(line);
            var nearest = line.Start;
            var distance = float.MaxValue;
            for (var i = line.Start; i < line.End; i++)
            {
                Compare(i, CaretAt(line, i, x));
                if (letters[i].Kind == TextLayout.LetterKind.NewLine)
                    return nearest;
                x += letters[i].Advance;
            }
            Compare(line.End, CaretAt(line, line.End, x));
            return nearest;

            void Compare(int index, float caret)
            {
                if (MathF.Abs(point.X - caret) > distance)
                    return;
                distance = MathF.Abs(point.X - caret);
                nearest = index;
            }
        }
        return letters.Length;
    }

    /// <summary>
    /// Returns where the caret stands before a character, or after the last of a line. In a part that is read from the right, that is
    /// from its right end to its left.
    /// </summary>
    /// <param name="x">Where the letters before the character end.</param>
    private float CaretAt(in TextLayout.Line line, int index, float x)
    {
        var previous = index > line.Start ? layout.Letters[index - 1] : default;
        if (!previous.IsReversed && index < line.End && layout.Letters[index] is { IsReversed: true } next)
            return x + next.Shift + next.Advance;
        return x + previous.Shift - (previous.IsReversed ? previous.Advance : 0);
    }

    protected override void OnDisabled()
    {
        // A hidden label would keep a full page of the atlas in memory long after the atlas has begun a new one.
        atlas = null;
        MarkVertices();
    }

    protected override void Build(Mesh mesh)
    {
        Arrange();
        builtScale = PixelsPerUnit(Placement.ToWorld);
        var count = layout.Letters.Length;
        var hasStyle = Style != default;
        var vertices = mesh.AddQuads(hasStyle ? 2 * count : count);
        if (count == 0 || builtScale <= 0)
            return;
        // If the atlas filled up half way, the glyphs lie in two textures. The second try puts all in the new one.
        if (!AddLetters(vertices))
            AddLetters(vertices);
        if (!hasStyle)
            return;
        // All shadows are drawn before all letters, or each would fall on the letter before its own.
        var order = mesh.Indices;
        var half = order.Length / 2;
        for (var i = 0; i < half; i++)
            (order[i], order[half + i]) = (order[half + i], order[i]);
    }

    /// <summary>Writes the quads of all letters. Returns false if the glyphs are not all in one texture.</summary>
    private bool AddLetters(Span<Vertex> vertices)
    {
        atlas = null;
        var isInOneAtlas = true;
        var letters = layout.Letters;
        var styleVertices = vertices[(4 * letters.Length)..];
        var glyphs = World.Get<GlyphAtlas>();
        var plain = (Color32)Color;
        foreach (var line in layout.Lines)
        {
            var x = LeftOf(line) * builtScale;
            var baseline = MathF.Round((Top - line.Top - line.Baseline) * builtScale);
            var before = x;
            for (var i = line.Start; i < line.End; i++)
            {
                ref readonly var letter = ref letters[i];
                var color = letter.Color is { } own ? own with { A = (byte)(own.A * plain.A / 255) } : plain;
                if (letter.Kind == TextLayout.LetterKind.Glyph)
                {
                    var pen = new Vector2(
                        x + (letter.Shift + letter.Offset.X) * builtScale,
                        baseline + MathF.Round(letter.Offset.Y * builtScale)
                    );
                    isInOneAtlas &= AddGlyph(glyphs, letter, default, pen, color, vertices.Slice(i * 4, 4));
                    if (!styleVertices.IsEmpty)
                        isInOneAtlas &= AddGlyph(glyphs, letter, Style, pen, color, styleVertices.Slice(i * 4, 4));
                }
                if (letter.Kind == TextLayout.LetterKind.Strike)
                    AddStrike(glyphs, letter.Size, before, x, baseline, color, vertices.Slice(i * 4, 4));
                else if (letter.Advance > 0)
                    before = x;
                x += letter.Advance * builtScale;
            }
        }
        return isInOneAtlas;
    }

    private protected override bool WantsWholePixels => true;

    private protected override bool IsMeshValidAt(in Matrix4x4 toWorld)
    {
        // Glyphs are rasterised for one pixel size. While the scale animates, stretch them, and rebuild when it stops.
        var scale = PixelsPerUnit(toWorld);
        if (scale == builtScale)
            return true;
        var isAtRest = scale == lastScale;
        lastScale = scale;
        return !isAtRest && scale > builtScale * 0.8f && scale < builtScale * 1.25f;
    }

    private bool AddGlyph(
        GlyphAtlas glyphs,
        in TextLayout.Letter letter,
        GlyphStyle style,
        Vector2 pen,
        Color32 color,
        Span<Vertex> vertices
    )
    {
        var quarters = (int)MathF.Round(pen.X * 4);
        var image = glyphs.Find(new GlyphKey(letter.Face!, letter.Size * builtScale, letter.Glyph, style, (byte)(quarters & 3)));
        if (image.Texture is null)
            return true;
        atlas ??= image.Texture;
        var slant = letter.IsItalic ? 0.2f : 0;
        Fill(vertices, new Rect(new Vector2(quarters >> 2, pen.Y) + image.Offset, image.Size), image.Uv, color, slant, pen.Y);
        return ReferenceEquals(atlas, image.Texture);
    }

    /// <summary>Draws a strike-through as a dash stretched over the previous letter. Fonts give the combining character no width.</summary>
    private void AddStrike(GlyphAtlas glyphs, float size, float from, float to, float baseline, Color32 color, Span<Vertex> vertices)
    {
        var face = (Font ?? World.Get<Fonts>().Default).Regular;
        var image = glyphs.Find(new GlyphKey(face, size * builtScale, face.Find('\u2014').Glyph));
        if (image.Texture is null || to <= from)
            return;
        atlas ??= image.Texture;
        var uv = image.Uv with { X = image.Uv.X + image.Uv.Width * 0.4f, Width = image.Uv.Width * 0.2f };
        Fill(vertices, new Rect(from, baseline + image.Offset.Y, to - from, image.Size.Y), uv, color, 0, 0);
    }

    private void Fill(Span<Vertex> vertices, Rect pixels, Rect uv, Color32 color, float slant, float baseline)
    {
        var top = slant * (pixels.YMax - baseline);
        var bottom = slant * (pixels.YMin - baseline);
        vertices[0] = new Vertex(new Vector3(pixels.XMin + top, pixels.YMax, 0) / builtScale, color, new Vector2(uv.XMin, uv.YMax));
        vertices[1] = new Vertex(new Vector3(pixels.XMax + top, pixels.YMax, 0) / builtScale, color, new Vector2(uv.XMax, uv.YMax));
        vertices[2] = new Vertex(new Vector3(pixels.XMax + bottom, pixels.YMin, 0) / builtScale, color, new Vector2(uv.XMax, uv.YMin));
        vertices[3] = new Vertex(new Vector3(pixels.XMin + bottom, pixels.YMin, 0) / builtScale, color, new Vector2(uv.XMin, uv.YMin));
    }

    private float Top
    {
        get
        {
            var local = this.Rect.Local;
            return local.YMax - (local.Height - layout.Size.Y) * ((int)Alignment / 3) * 0.5f;
        }
    }

    private float LeftOf(in TextLayout.Line line)
    {
        var local = this.Rect.Local;
        return local.XMin + (local.Width - line.Width) * ((int)Alignment % 3) * 0.5f;
    }

    /// <summary>Wraps the text for the rectangle, at the largest font size that fits.</summary>
    private void Arrange()
    {
        var available = this.Rect.Size;
        if (!Fits(Size) && SmallestSize > 0 && SmallestSize < Size)
        {
            var fits = SmallestSize;
            var tooLarge = Size;
            while (tooLarge - fits > 0.25f)
            {
                var middle = (fits + tooLarge) / 2;
                if (Fits(middle))
                    fits = middle;
                else
                    tooLarge = middle;
            }
            Fits(fits);
        }
        if (Balances && Wraps)
            layout.Balance(available.X);
        if (Truncates)
            layout.Truncate(available);
        layout.ArrangeRightToLeft();

        bool Fits(float size)
        {
            UpdateLayout(size);
            layout.Break(Wraps ? available.X : float.MaxValue);
            return layout.Size.X <= available.X + 0.05f && (layout.Lines.Length <= 1 || layout.Size.Y <= available.Y + 0.05f);
        }
    }

    private void UpdateLayout(float size) =>
        layout.Set(
            IsAllCaps ? capitals ??= Text.ToUpperInvariant() : Text,
            new TextStyle
            {
                Font = Font ?? World.Get<Fonts>().Default,
                Size = size,
                LineHeight = LineHeight,
                Tracking = Tracking,
                IsRich = IsRich,
            }
        );

    /// <summary>Sets a field and requests a new mesh and layout if the value changed.</summary>
    private void SetTextProperty<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkText();
    }

    private void MarkText()
    {
        MarkVertices();
        MarkLayout();
    }
}
