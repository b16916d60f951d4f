namespace Tarvel;

public static class FloatExt
{
    private const float nearZero = 0.001f;

    extension(float f)
    {
        public bool NearZero() => MathF.Abs(f) < nearZero;

        public bool IsApproximately(float Value) => (f - Value).NearZero();

        /// <summary>Clamps, and unlike the library bears bounds that have crossed.</summary>
        internal float Within(float min, float max) =>
            f < min ? min
            : f > max ? max
            : f;

        public float Sqr() => f * f;

        public float ClampedSqrt() => f <= 0 ? 0 : MathF.Sqrt(f);

        public float Inverse() => 1 - f;

        public float Reciprocal() => 1 / f;

        public float Percent() => f / 100;

        /// <summary>Where the value lies between the two ends: 0 to 1 inside, beyond them outside.</summary>
        public float Normalise(float min, float max) => (f - min) / (max - min);

        /// <summary>Carries a value from one range to another, stopping at its ends.</summary>
        public float Remap(float min, float max, float newMin, float newMax) =>
            newMin + (newMax - newMin) * Math.Clamp(f.Normalise(min, max), 0, 1);

        /// <summary>Maps a value from one range to another. An empty source range gives <paramref name="NewMax"/>.</summary>
        public float RemapValueInRange(float OldMin, float OldMax, float NewMin = 0, float NewMax = 1) =>
            OldMax - OldMin <= 0 ? NewMax : f.Remap(OldMin, OldMax, NewMin, NewMax);

        /// <summary>How much of the way to go in this frame, for a rate given per second.</summary>
        public float FrameCompensatedInterpRate() => Math.Min(World.Current.Clock.Step * f, 1);

        /// <summary>Returns the equivalent angle from 0 to 360 degrees.</summary>
        public float ConstrainAngle()
        {
            if (f is >= 0 and <= 360)
                return f;
            var rest = f % 360;
            return rest < 0 ? rest + 360 : rest;
        }

        /// <summary>Returns the equivalent angle from -180 to 180 degrees.</summary>
        public float ConstrainSignedAngle()
        {
            if (f is >= -180 and <= 180)
                return f;
            var rest = f % 360;
            return rest < -180 ? rest + 360
                : rest > 180 ? rest - 360
                : rest;
        }

        /// <summary>Halves go away from zero.</summary>
        public int RoundProperlyToInt() => (int)MathF.Round(f, MidpointRounding.AwayFromZero);
    }
}
