using Newtonsoft.Json;
using SkiaSharp;

namespace Art;

/// <summary>The named icon outlines that shapes refer to. Each lies in a 512 by 512 square.</summary>
public sealed class Icons(IReadOnlyDictionary<string, string[]> paths)
{
    private const string OutlinesFile = "content/art/outlines.json";

    private readonly Dictionary<string, SKPath> read = [];

    /// <summary>An empty icon set, for shapes that use only SVG paths.</summary>
    public static Icons None => new(new Dictionary<string, string[]>());

    /// <summary>Loads the icons of the collection together with our own outlines.</summary>
    public static Icons Load()
    {
        var all = JsonConvert.DeserializeObject<Dictionary<string, string[]>>(File.ReadAllText(IconImporter.File))!;
        foreach (var (name, path) in Data.Load(OutlinesFile))
            all.Add(name, [(string)path!]);
        return new(all);
    }

    public SKPath this[string name]
    {
        get
        {
            lock (read)
            {
                if (read.TryGetValue(name, out var path))
                    return path;
                if (!paths.TryGetValue(name, out var parts))
                    throw new InvalidDataException($"There is no icon '{name}'");
                using var whole = new SKPathBuilder();
                foreach (var part in parts)
                    whole.AddPath(SKPath.ParseSvgPathData(part));
                return read[name] = whole.Detach();
            }
        }
    }
}
