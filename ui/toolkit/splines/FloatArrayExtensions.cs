public static class FloatArrayExtensions
{
    /// <summary>Samples a table over the range 0 to 1, with interpolation. An empty table gives 0.</summary>
    public static float Sample(this float[] fArr, float t)
    {
        if (fArr.Length == 0)
            return 0;
        var place = Math.Clamp(t, 0, 1) * (fArr.Length - 1);
        var before = (int)place;
        return before + 1 < fArr.Length ? float.Lerp(fArr[before], fArr[before + 1], place - before) : fArr[^1];
    }
}
