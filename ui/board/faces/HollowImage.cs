/// <summary>
/// A card-sized frame that draws only its non-transparent strips, because software rendering pays for every pixel that it touches.
/// </summary>
/// <param name="side">The width of both sides, in units.</param>
/// <param name="rows">The parts of the height that are drawn in full width, from above, in units.</param>
public sealed class HollowImage(float side, params (float Top, float Bottom)[] rows) : Image
{
    protected override void Build(Mesh mesh)
    {
        if (Sprite is not { } sprite)
            return;
        var area = this.Rect.Local;
        var uv = sprite.Uv;
        var color = (Color32)Color;
        var top = 0f;
        foreach (var (from, to) in rows)
        {
            Add(0, top, side, from);
            Add(UI3DCard.Width - side, top, UI3DCard.Width, from);
            Add(0, from, UI3DCard.Width, to);
            top = to;
        }

        void Add(float left, float upper, float right, float lower)
        {
            if (lower <= upper)
                return;
            var part = Rect.FromEdges(
                left / UI3DCard.Width,
                1 - lower / UI3DCard.Height,
                right / UI3DCard.Width,
                1 - upper / UI3DCard.Height
            );
            mesh.AddRect(
                new Rect(area.Position + part.Position * area.Size, part.Size * area.Size),
                new Rect(uv.Position + part.Position * uv.Size, part.Size * uv.Size),
                color
            );
        }
    }
}
