using SkiaSharp;

namespace Art;

/// <summary>Thin lines of pure light.</summary>
public abstract record Lines : Layer
{
    public Colour Colour { get; init; } = Colour.White;

    public float Power { get; init; } = 0.5f;

    public float Halo { get; init; } = 4;

    public override void Draw(Picture picture)
    {
        var lines = picture.Stencil(
            (canvas, paint) =>
            {
                paint.IsStroke = true;
                Trace(picture, canvas, paint);
            }
        );
        Plane wide = lines.Blurred(Halo * picture.Unit),
            near = lines.Blurred(Halo * 0.25f * picture.Unit);
        lines.ForEach(at =>
        {
            var core = lines.Read(at) * (0.8f * Power);
            picture.Shine(at, (WideColour)Colour * (core + (near.Read(at) * 0.9f + wide.Read(at) * 1.1f) * Power) + core);
        });
    }

    protected abstract void Trace(Picture picture, SKCanvas canvas, SKPaint paint);
}
