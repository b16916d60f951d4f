/*
 * Provides small profile blocks for the profile tests. TextBlock reads and writes a single text,
 * DiaryBlock has one version and no upgrades, and NotesBlock has a chain of upgrades that leave a
 * trace in the text.
 */
using Newtonsoft.Json.Linq;

/// <summary>A container that saves one text.</summary>
public abstract class TextBlock : ProfileContainerComponent
{
    public string Text { get; set; } = "new";

    /// <summary>
    /// Without a reader, or without the property, the current text stays, so a block with nothing
    /// stored keeps "new".
    /// </summary>
    public override void ImportState(SimpleJsonReader? reader) => Text = reader?.GetProperty<string>("text") ?? Text;

    public override void ExportState(SimpleJsonWriter writer) => writer.AddProperty("text", Text);

    /// <summary>
    /// The text is inserted without escaping, so it must not contain quotes or backslashes.
    /// </summary>
    public static string Json(string text) => $$"""{"text":"{{text}}"}""";

    protected static JContainer Append(JContainer data, string step)
    {
        data["text"] += step;
        return data;
    }
}

[ProfileBlock("Diary", 1)]
public sealed class DiaryBlock : TextBlock;

/// <summary>Each upgrade appends its versions to the text.</summary>
[ProfileBlock("Notes", 4, 1)]
public sealed class NotesBlock : TextBlock
{
    [UpversionTrigger(1, 2)]
    public static JContainer From1To2(JContainer data) => Append(data, " 1>2");

    [UpversionTrigger(2, 3)]
    public static JContainer From2To3(JContainer data) => Append(data, " 2>3");

    [UpversionTrigger(3, 4)]
    public static JContainer From3To4(JContainer data) => Append(data, " 3>4");

    /// <summary>
    /// Gives version 1 a second route to 3, so that a test can see which one is taken.
    /// </summary>
    [UpversionTrigger(1, 3)]
    public static JContainer From1To3(JContainer data) => Append(data, " 1>3");
}
