using System.Text.RegularExpressions;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>Copies the icons that the art uses from the full icon collection into the project.</summary>
public static partial class IconImporter
{
    public const string File = "content/art/icons.json";

    /// <param name="collection">icons.json of the npm package @iconify-json/game-icons.</param>
    public static void Fill(string collection)
    {
        var all = (JObject)Data.Load(collection)["icons"]!;
        var sources = Directory
            .EnumerateFiles("content/art", "*.json")
            .Where(file => file != File)
            .Concat(Directory.EnumerateFiles("tools/ArtTool/sprites", "*.cs"));
        var named = sources
            .SelectMany(file => QuotedName().Matches(System.IO.File.ReadAllText(file)).Select(match => match.Groups[1].Value))
            .Where(name => all.ContainsKey(name))
            .Distinct()
            .Order(StringComparer.Ordinal);
        var kept = named.ToDictionary(
            name => name,
            name => OutlineData().Matches((string)all[name]!["body"]!).Select(match => match.Groups[1].Value).ToArray()
        );
        // One icon per line keeps diffs small.
        System.IO.File.WriteAllText(
            File,
            "{\n" + string.Join(",\n", kept.Select(icon => $"  \"{icon.Key}\": {JsonConvert.SerializeObject(icon.Value)}")) + "\n}\n"
        );
        Console.WriteLine($"{kept.Count} icons are in use");
    }

    [GeneratedRegex("\"([a-z0-9-]+)\"")]
    private static partial Regex QuotedName();

    [GeneratedRegex(" d=\"([^\"]+)\"")]
    private static partial Regex OutlineData();
}
