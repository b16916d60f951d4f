using System.Numerics;

namespace Tarvel;

/// <summary>Operations that return a changed copy of a rectangle.</summary>
public static class RectExt
{
    public static readonly Rect zero = default;
    public static readonly Rect unit = new(0, 0, 1, 1);

    extension(Rect r)
    {
        public Rect WithX(float x) => r with { X = x };

        public Rect WithY(float y) => r with { Y = y };

        public Rect WithPosition(float x, float y) => r with { X = x, Y = y };

        public Rect WithPosition(Vector2 position) => r.WithPosition(position.X, position.Y);

        public Rect WithWidth(float width) => r with { Width = width };

        public Rect WithHeight(float height) => r with { Height = height };

        public Rect WithSize(float width, float height) => r with { Width = width, Height = height };

        public Rect WithSize(Vector2 size) => r.WithSize(size.X, size.Y);

        public Rect Offset(float x, float y) => r with { X = r.X + x, Y = r.Y + y };

        public Rect Offset(Vector2 offset) => r.Offset(offset.X, offset.Y);

        public Rect Inflate(float n) => r.Inflate(n, n);

        /// <summary>Moves all four sides outwards.</summary>
        public Rect Inflate(float x, float y) => new(r.X - x, r.Y - y, r.Width + 2 * x, r.Height + 2 * y);

        public Rect InflateX(float x) => r.Inflate(x, 0);

        public Rect InflateY(float y) => r.Inflate(0, y);

        public Rect DeflateX(float x) => r.Deflate(x, 0);

        public Rect DeflateY(float y) => r.Deflate(0, y);

        public Rect Deflate(float n) => r.Inflate(-n, -n);

        public Rect Deflate(float x, float y) => r.Inflate(-x, -y);

        /// <summary>Moves the lower sides and leaves the upper ones.</summary>
        public Rect AdjustMin(float x, float y) => r with { XMin = r.XMin + x, YMin = r.YMin + y };

        public Rect AdjustMin(Vector2 offset) => r.AdjustMin(offset.X, offset.Y);

        public Rect AdjustMinX(float x) => r.AdjustMin(x, 0);

        public Rect AdjustMinY(float y) => r.AdjustMin(0, y);

        /// <summary>Grows about its centre to at least this size.</summary>
        public Rect MinSize(float x, float y) => r.Inflate(Math.Max(x - r.Width, 0) / 2, Math.Max(y - r.Height, 0) / 2);

        /// <summary>Shrinks about its centre to at most this size.</summary>
        public Rect MaxSize(float x, float y) => r.Deflate(Math.Max(r.Width - x, 0) / 2, Math.Max(r.Height - y, 0) / 2);

        /// <summary>
        /// Moves the rectangle into another. One that is too large is aligned with the lower edges, or the upper ones if it
        /// overhangs there.
        /// </summary>
        public Rect Clamp(Rect other) =>
            r with
            {
                X = r.X.Within(other.X, other.XMax - r.Width),
                Y = r.Y.Within(other.Y, other.YMax - r.Height),
            };

        /// <summary>
        /// Returns the rectangle moved by the offset that would centre <paramref name="other"/> within it.
        /// </summary>
        public Rect Centre(Rect other) => r.Offset((r.Width - other.Width) / 2, (r.Height - other.Height) / 2);

        /// <summary>The smallest rectangle that holds both.</summary>
        public Rect Encapsulate(Rect other) =>
            Rect.FromEdges(Math.Min(r.X, other.X), Math.Min(r.Y, other.Y), Math.Max(r.XMax, other.XMax), Math.Max(r.YMax, other.YMax));

        public bool IsOnScreen(Vector2 screenSize) => r.XMax > 0 && r.XMin < screenSize.X && r.YMax > 0 && r.YMin < screenSize.Y;

        /// <summary>
        /// Corrects the width of a rectangle in normalised screen coordinates for the screen's aspect ratio, about its
        /// centre.
        /// </summary>
        public Rect AspectCorrect(Vector2 screenSize)
        {
            var size = Vector2.Clamp(new Vector2(r.Width * (screenSize.Y / screenSize.X), r.Height), Vector2.Zero, Vector2.One);
            return new Rect(r.Center - size / 2, size);
        }
    }
}
