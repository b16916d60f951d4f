using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>
/// Expands the short forms of a layer in the art files. A layer with one shape may leave out its list of shapes, and
/// "as" names a material in content/art/materials.json that supplies default values.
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
        // A position and a size alone do not make a shape: layers such as hills have them too.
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
