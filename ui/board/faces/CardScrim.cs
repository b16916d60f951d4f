using System.Numerics;

/// <summary>Darkens the lower part of a card's art behind the rules text, with a slight tint of the card's colour.</summary>
public sealed class CardScrim : Graphic
{
    private const int Rays = 24;

    /// <summary>The gradient's stops: the distance from the top as a fraction of the height, and the opacity there.</summary>
    private static readonly (float Below, byte Alpha)[] Steps = [(0.64f, 0), (0.705f, 0xD0), (0.75f, 0xF2), (1, 0xFA)];

    private static readonly Color32 Night = Color32.Parse("#0B0812");

    protected override void Build(Mesh mesh)
    {
        var area = this.Rect.Local;
        foreach (var (upper, lower) in Steps.Zip(Steps.Skip(1)))
        {
            var top = area.YMax - upper.Below * area.Height;
            var bottom = area.YMax - lower.Below * area.Height;
            var from = Night with { A = upper.Alpha };
            var to = Night with { A = lower.Alpha };
            mesh.AddQuad(
                new Vertex(new Vector3(area.XMin, bottom, 0), to, default),
                new Vertex(new Vector3(area.XMin, top, 0), from, default),
                new Vertex(new Vector3(area.XMax, top, 0), from, default),
                new Vertex(new Vector3(area.XMax, bottom, 0), to, default)
            );
        }

        // The glow is a half disc below the line above the rules text, clipped to the card's width.
        var middle = new Vector3(area.Center.X, area.YMax - 0.68f * area.Height, 0);
        var reach = new Vector3(area.Width, -0.32f * area.Height, 0) * 0.9f;
        var glow = (Color32)(Color with { A = 0.2f });
        var none = (Color32)(Color with { A = 0 });
        var centre = mesh.Add(new Vertex(middle, glow, default));
        var before = mesh.Add(new Vertex(middle + reach * Vector3.UnitX, none, default));
        for (var i = 1; i <= Rays; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.PI * i / Rays);
            var next = mesh.Add(new Vertex(middle + reach * new Vector3(cosine, sine, 0), none, default));
            mesh.AddTriangle(centre, before, next);
            before = next;
        }
    }
}
