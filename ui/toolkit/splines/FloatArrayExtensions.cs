public static class FloatArrayExtensions
{
    /// <summary>Reads a table over 0 to 1, between its entries too. An empty one holds zeros.</summary>
    public static float Sample(this float[] fArr, float t)
    {
        if (fArr.Length == 0)
            return 0;
        var place = Math.Clamp(t, 0, 1) * (fArr.Length - 1);
        var before = (int)place;
        return before + 1 < fArr.Length ? float.Lerp(fArr[before], fArr[before + 1], place - before) : fArr[^1];
    }
}
