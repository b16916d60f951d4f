/*
 * Checks which display names pass validation and how a name is stored as JSON. Validation runs
 * twice per name, because a name from an external platform is held to fewer rules than one a
 * player chose. The JSON test covers both Json.NET and the project's own reader and writer, which
 * must agree on the value.
 */
using Newtonsoft.Json;
using static Tarvel.Infrastructure.DisplayName;

public sealed class DisplayNameTests : StorageTest
{
    /// <summary>
    /// Spaces do not count towards the minimum: "a b" is too short, while three Thai letters pass.
    /// Fifteen characters fit and sixteen do not. Four digits pass, and "½" counts as a fifth
    /// number.
    /// </summary>
    [Theory]
    [InlineData(null, ValidationResult.TooShort, ValidationResult.TooShort)]
    [InlineData("a b", ValidationResult.TooShort, ValidationResult.TooShort)]
    [InlineData(" a", ValidationResult.TrailingLeadingWhitespace, ValidationResult.TrailingLeadingWhitespace)]
    [InlineData("fifteen letters", ValidationResult.Valid, ValidationResult.Valid)]
    [InlineData("sixteen letters.", ValidationResult.TooLong, ValidationResult.TooLong)]
    [InlineData("Ada\tLee1234", ValidationResult.Valid, ValidationResult.Valid)]
    [InlineData("Ada\a", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.ContainsNonPrintableCharacters)]
    [InlineData("Ada😀", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.ContainsNonPrintableCharacters)]
    [InlineData("A\u200B\u2800\u3164\uFE0Fb", ValidationResult.TooShort, ValidationResult.TooShort)]
    [InlineData("हिन्दी", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.Valid)]
    [InlineData("සිංහල", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.Valid)]
    [InlineData("မြန်မာ", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.Valid)]
    [InlineData("ខ្មែរ", ValidationResult.ContainsNonPrintableCharacters, ValidationResult.Valid)]
    [InlineData("กขค", ValidationResult.Valid, ValidationResult.Valid)]
    [InlineData("Ada1234½", ValidationResult.TooManyNumbers, ValidationResult.Valid)]
    [InlineData("a @ b.cd", ValidationResult.ContainsEmailAddress, ValidationResult.Valid)]
    [InlineData("so r u d e", ValidationResult.ContainsExpletives, ValidationResult.Valid)]
    public void NamesAreValidated(string? name, ValidationResult whenChosen, ValidationResult whenFromPlatform)
    {
        // The stub finds "rude" in "so r u d e" only if the validator removes the spaces before it
        // calls the filter.
        ExpletiveFilterAction = text => text.Contains("rude");

        ValidateDisplayName(name, DisplayNameExternalSource.NONE).ShouldBe(whenChosen);
        ValidateDisplayName(name, DisplayNameExternalSource.GAME_CENTER).ShouldBe(whenFromPlatform);
    }

    [Fact]
    public void ANameIsWrittenAndReadByBothJsonLayers()
    {
        var name = new DisplayName("Rook", 12);
        var writer = new SimpleJsonWriter();
        writer.AddObject(json => json.AddProperty("name", name));

        JsonConvert.SerializeObject(name).ShouldBe("""{"baseName":"Rook","sequenceId":12}""");
        // A missing sequenceId is read as 0 and is no error.
        JsonConvert.DeserializeObject<DisplayName>("""{"baseName":"Rook"}""").ShouldBe(new DisplayName("Rook", 0));
        new SimpleJsonReader(writer.ToJson()).GetProperty<DisplayName>("name").ShouldBe(name);
    }
}
