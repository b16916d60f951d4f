using Sounds;

// Makes the sounds of the game. Without names it makes all of them.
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
Parallel.ForEach(
    work.OrderByDescending(item => item.recipe.IsMusic),
    item =>
    {
        var (recipe, file) = item;
        var track = recipe.Render(file);
        var bytes = OpusWriter.Write(track, recipe.Loops);
        File.WriteAllBytes(Path.Combine(folder, file + ".opus"), bytes);
        var peak = 20 * Math.Log10(Math.Max(track.Left.Peak(), track.Right.Peak()));
        lock (lines)
            lines[file] =
                $"{file, -22} {track.Length / (double)Wave.Rate, 7:f2} s {recipe.Measure(track), 7:f1} dB loud {peak, 7:f1} dB peak {bytes.Length / 1024.0, 8:f0} KB";
    }
);
foreach (var line in lines.Values)
    Console.WriteLine(line);
return 0;
