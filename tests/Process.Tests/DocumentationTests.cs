using System.Text.RegularExpressions;
using System.Xml.Linq;

/// <summary>Finds what a rename or a new dependency leaves behind in the Markdown pages.</summary>
public sealed partial class DocumentationTests
{
    private readonly string root;
    private readonly string[] pages;

    public DocumentationTests()
    {
        using var world = new World();
        root = Path.GetFullPath(Path.Combine(world.Application.ContentFolder, ".."));
        pages = [.. Directory.GetFiles(root, "*.md"), .. Directory.GetFiles(Path.Combine(root, "docs"), "*.md")];
    }

    [Fact]
    public void EveryRelativeLinkHasItsTarget()
    {
        var links = FindInPages(RelativeLink());

        links.ShouldNotBeEmpty();
        links.Where(link => !HasTarget(link.Page, link.Text)).ShouldBeEmpty();
    }

    [Fact]
    public void EveryPathIntoTheRepositoryExists()
    {
        var topFolders = Directory.GetDirectories(root).Select(Path.GetFileName).Except(["artifacts"]).ToHashSet();
        var paths = FindInPages(PathInCode()).Where(path => topFolders.Contains(path.Text.Split('/')[0])).ToList();

        paths.ShouldNotBeEmpty();
        paths.Where(path => !Path.Exists(Path.Combine(root, path.Text))).ShouldBeEmpty();
    }

    [Fact]
    public void TheCreditsNameEveryPackage()
    {
        var credits = File.ReadAllText(Path.Combine(root, "CREDITS.md"));
        var packages = XDocument
            .Load(Path.Combine(root, "Directory.Packages.props"))
            .Descendants("PackageVersion")
            .Select(package => SatelliteSuffix().Replace(package.Attribute("Include")!.Value, ""))
            .ToList();

        packages.ShouldNotBeEmpty();
        packages.Where(package => !credits.Contains(package)).ShouldBeEmpty();
    }

    private List<(string Page, string Text)> FindInPages(Regex pattern) =>
        [.. pages.SelectMany(page => pattern.Matches(File.ReadAllText(page)).Select(match => (page, match.Groups[1].Value)))];

    private static bool HasTarget(string page, string link)
    {
        var parts = link.Split('#');
        var target = parts[0] == "" ? page : Path.Combine(Path.GetDirectoryName(page)!, parts[0]);
        if (parts is not [_, var anchor])
            return Path.Exists(target);

        return File.Exists(target) && File.ReadLines(target).Any(line => line.StartsWith('#') && ToAnchor(line) == anchor);
    }

    private static string ToAnchor(string heading) => Punctuation().Replace(heading, "").Trim().Replace(' ', '-').ToLowerInvariant();

    [GeneratedRegex(@"\]\(([^):\s]+)\)")]
    private static partial Regex RelativeLink();

    /// <summary>A path in backticks or at the start of a line. One with a wildcard does not match.</summary>
    [GeneratedRegex(@"(?:`|^)([\w.]+/[\w./-]*)[`\s]", RegexOptions.Multiline)]
    private static partial Regex PathInCode();

    /// <summary>The ending of a package that only adds native code or a binding to another package.</summary>
    [GeneratedRegex(@"\.(NativeAssets|official|HarfBuzz).*")]
    private static partial Regex SatelliteSuffix();

    [GeneratedRegex(@"[^\w -]")]
    private static partial Regex Punctuation();
}
