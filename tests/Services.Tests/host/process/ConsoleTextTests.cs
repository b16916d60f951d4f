public sealed class ConsoleTextTests
{
    [Theory]
    [InlineData("Ada's deck: 3 × Ember\t(new)", "Ada's deck: 3 × Ember\t(new)")]
    [InlineData("No lobby \nThe server has stopped.", "No lobby \n    The server has stopped.")]
    [InlineData("\u001b]0;title\u0007\u009b2J\r\n\0", "?]0;title??2J\n    ?")]
    public void AMessageCanNeitherControlATerminalNorPassForTwo(string message, string expected) =>
        ConsoleText.Clean(message).ShouldBe(expected);

    [Fact]
    public void ALongMessageIsCut() =>
        ConsoleText.Clean(new string('x', 32_000)).ShouldBe(new string('x', ConsoleText.MaxLength) + "… (32000 characters)");
}
