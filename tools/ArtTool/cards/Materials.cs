using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>
/// Lets data say "a dragon's head of scales, red": a thing with one icon may be written without its list of shapes,
/// and "as" names a material from content/art/materials.json, whose values the thing's own ones replace.
/// </summary>
public static class Materials
{
    private static readonly string[] ShapeWords =
    [
        "icon",
        "path",
        "outline",
        "fir",
        "x",
        "y",
        "size",
        "scale",
        "turn",
        "flip",
        "lean",
        "wide",
        "tall",
        "stroke",
        "mirror",
    ];
    private static readonly Lazy<JObject> All = new(() => Data.Load("content/art/materials.json"));

    public static JObject Expand(JObject thing)
    {
        // A place and a size alone are a layer's own: hills have them too.
        var isShape = thing.ContainsKey("icon") || thing.ContainsKey("path") || thing.ContainsKey("outline") || thing.ContainsKey("fir");
        var shape = new JObject(ShapeWords.Where(thing.ContainsKey).Select(word => new JProperty(word, thing[word])));
        var full = new JObject();
        if ((string?)thing["as"] is { } material)
            full = (JObject)
                (All.Value[material] ?? throw new InvalidDataException($"There is no material '{material}' in materials.json")).DeepClone();
        foreach (var (word, value) in thing)
            if (word != "as" && !(isShape && ShapeWords.Contains(word)))
                full[word] = value;
        if (isShape)
        {
            var shapes = full["shapes"] as JArray ?? [];
            shapes.Insert(0, shape);
            full["shapes"] = shapes;
        }
        return full;
    }
}
