internal static class LevelOnSlider
{
    public static void Show(this Slider slider, XPLevel level, XPCurve curve) =>
        slider.Value = level.overflowXP * slider.Maximum / curve.GetXPRangeForLevel(level.level);
}
