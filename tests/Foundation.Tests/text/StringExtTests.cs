public class StringExtTests
{
    [Fact]
    public void TextIsCutAndReplaced()
    {
        "key=value".Substring("=").ShouldBe("key");
        "abc".Substring("=").ShouldBe("abc");
        "aXbx".ReplaceFirst("x", "y", StringComparison.OrdinalIgnoreCase).ShouldBe("aybx");
        "aXbx".ReplaceLast("x", "yx", StringComparison.Ordinal).ShouldBe("aXbyx");
        "aXbx".Remove("b", StringComparison.Ordinal).ShouldBe("aXx");
        ("Name".FirstCharacterToLower(), "".FirstCharacterToLower()).ShouldBe(("name", ""));
        "ab".StrikeThrough().ShouldBe("a\u0336b\u0336");
    }

    [Fact]
    public void TimesAreCutToWholeSeconds()
    {
        var time = new DateTime(1970, 1, 1, 0, 0, 1, 500, DateTimeKind.Utc);
        (time.ToTimestamp(), time.ToTimestampMS()).ShouldBe((1ul, 1500ul));
        DateTimeExt.FromTimestampMS(1500).ShouldBe(time);
    }
}
