public static class FloatArrayExtensions
{
    /// <summary>Samples a table over the range 0 to 1, with interpolation. An empty table gives 0.</summary>
    public static float Sample(this float[] table, float t)
    {
        if (table.Length == 0)
            return 0;
        var place = Math.Clamp(t, 0, 1) * (table.Length - 1);
        var before = (int)place;
        return before + 1 < table.Length ? float.Lerp(table[before], table[before + 1], place - before) : table[^1];
    }
}
