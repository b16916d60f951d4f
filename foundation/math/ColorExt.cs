namespace Tarvel;

public static class ColorExt
{
    extension(Color colour)
    {
        public Color WithR(float red) => colour with { R = red };

        public Color WithG(float green) => colour with { G = green };

        public Color WithB(float blue) => colour with { B = blue };

        public Color WithA(float alpha) => colour with { A = alpha };

        public bool RGBEquals(Color other) => colour with { A = other.A } == other;

        /// <summary>The grey that looks equally bright.</summary>
        public Color Desaturate()
        {
            var grey = colour.R * 0.3f + colour.G * 0.59f + colour.B * 0.11f;
            return new Color(grey, grey, grey, colour.A);
        }
    }
}
