public class LoggingTests : WorldTest
{
    private static class Outer
    {
        public class Chatty;
    }

    private class Quiet;

    [Theory]
    [InlineData(LogType.Error, "Error Exception")]
    [InlineData(LogType.Warning, "Error Assert Warning Exception")]
    [InlineData(LogType.Log, "Error Assert Warning Log Exception")]
    [InlineData(LogType.Exception, "Exception")]
    public void ALevelPassesMessagesOfEqualOrHigherSeverity(LogType level, string expected)
    {
        var logger = Logging.GetLogger(typeof(Quiet));
        Logging.OverrideLoggingLevel = level;
        string.Join(' ', Enum.GetValues<LogType>().Where(logger.IsLogTypeAllowed)).ShouldBe(expected);
    }

    [Fact]
    public void ALineCarriesTheNameOfItsClass()
    {
        Logging.GetLogger(typeof(Async)).LogWarning("late");
        Logging.GetLogger(typeof(Outer.Chatty)).LogError("door", null);
        Lines.ShouldBe(["Warning: Tarvel.Async: late", "Error: Chatty: door: Null"]);
        Logging.GetLogger(typeof(Outer.Chatty)).ShouldBeSameAs(Logging.GetLogger(typeof(Outer.Chatty)));
    }

    [Fact]
    public void AMessageThatIsNotPrintedIsNeverBuilt()
    {
        var logger = Logging.GetLogger(typeof(Quiet));
        var built = 0;
        logger.Log($"{++built}");
        logger.Log(LogType.Log, $"{++built}");
        logger.Log(LogType.Warning, $"{++built}");
        built.ShouldBe(1);
        Lines.ShouldBe(["Warning: Quiet: 1"]);
    }

    [Fact]
    public void ALoggersOwnLevelHoldsUntilTheOverrideIsWritten()
    {
        var logger = Logging.GetLogger(typeof(Outer.Chatty), LogType.Log, LogType.Error);
        var own = Logging.GetLogger(typeof(Quiet));
        Logging.OverrideLoggingLevelFilter("QUIET", LogType.Log).ShouldBeTrue();
        Logging.OverrideLoggingLevelFilter("Outer.Chatty", LogType.Log).ShouldBeFalse();
        own.FilterLogType.ShouldBe(LogType.Log);

        Logging.OverrideLoggingLevel = LogType.Error;
        (logger.FilterLogType, own.FilterLogType).ShouldBe((LogType.Error, LogType.Error));

        using var other = new World();
        using (other.Enter())
            own.FilterLogType.ShouldBe(LogType.Warning);
    }

    [Fact]
    public void HooksReceiveOnlyErrorsAndExceptions()
    {
        var events = new List<string>();
        foreach (var type in Enum.GetValues<LogType>())
            Logging.AddLogHandler(
                type,
                (text, stackTrace, of) => events.Add($"{of}: {text} {stackTrace.Contains(nameof(HooksReceiveOnlyErrorsAndExceptions))}")
            );

        var logger = Logging.GetLogger(typeof(Quiet));
        logger.LogWarning("almost");
        logger.LogError("broken");
        logger.LogException(new InvalidOperationException("worse"));
        events.ShouldBe(["Error: broken True", "Exception: worse False"]);
    }

    [Fact]
    public void AFailingHandlerDoesNotStopTheOthers()
    {
        var events = new List<int>();
        Action<int> handlers = events.Add;
        handlers += _ => throw new InvalidOperationException("on purpose");
        handlers += events.Add;
        Logging.GetLogger(typeof(Quiet)).Raise(handlers, 7);
        events.ShouldBe([7, 7]);
        Lines.ShouldHaveSingleItem().ShouldContain("on purpose");
    }
}
