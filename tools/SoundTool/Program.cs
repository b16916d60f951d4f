using Sounds;

// Makes the sounds of the game. Without names it makes all of them. The exit code is 1 if a file breaks a rule.
var folder = args is ["--into", var given, ..] ? given : "content/sounds";
var names = args is ["--into", _, ..] ? args[2..] : args;
var unknown = names.Except(Catalogue.All.Select(recipe => recipe.Name)).ToList();
if (unknown.Count > 0)
{
    Console.Error.WriteLine($"no such sound: {string.Join(", ", unknown)}\nusage: tools/sounds [--into FOLDER] [NAME...]");
    return 2;
}

Directory.CreateDirectory(folder);
var work = Catalogue
    .All.Where(recipe => names.Length == 0 || names.Contains(recipe.Name))
    .SelectMany(recipe => recipe.Files.Select(file => (recipe, file)));
var lines = new SortedDictionary<string, string>(StringComparer.Ordinal);
var problems = new SortedSet<string>(StringComparer.Ordinal);
Parallel.ForEach(
    work.OrderByDescending(item => item.recipe.IsMusic),
    item =>
    {
        var (recipe, file) = item;
        var track = recipe.Render(file);
        var seconds = track.Length / (double)Wave.Rate;
        var bytes = OpusWriter.Write(track, recipe.Loops);
        File.WriteAllBytes(Path.Combine(folder, file + ".opus"), bytes);
        var levels = Levels.Of(bytes, recipe);
        lock (lines)
        {
            lines[file] = $"{file, -22} {seconds, 7:f2} s {levels} {bytes.Length / 1024.0, 8:f0} KB";
            problems.UnionWith(levels.FindProblems(recipe).Select(problem => $"{file}: {problem}"));
        }
    }
);
foreach (var line in lines.Values)
    Console.WriteLine(line);
foreach (var problem in problems)
    Console.Error.WriteLine(problem);
return problems.Count == 0 ? 0 : 1;
