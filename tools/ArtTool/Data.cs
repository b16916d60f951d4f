/*
 * Loads JSON art files as trees or typed objects, and saves trees in a compact layout. Load parses
 * a file into a JObject, which catches repeated keys, and As then converts it with the strict
 * Reader.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Art;

/// <summary>Reads and writes the art files. An unknown key is an error.</summary>
public static class Data
{
    public static readonly JsonSerializer Reader = JsonSerializer.Create(
        new()
        {
            MissingMemberHandling = MissingMemberHandling.Error,
            ContractResolver = new CamelCasePropertyNamesContractResolver(),
            Converters = { new StringEnumConverter() },
        }
    );

    /// <summary>
    /// A JObject accepts any key, so here only repeated keys and bad syntax are errors.
    /// </summary>
    public static JObject Load(string file) => Load<JObject>(file);

    public static T Load<T>(string file)
    {
        try
        {
            using var reader = new JsonTextReader(File.OpenText(file));
            // By default a repeated key would silently replace the earlier value.
            return JObject.Load(reader, new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error }).As<T>();
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException($"{file}: {exception.Message}", exception);
        }
    }

    public static T As<T>(this JToken data) => data.ToObject<T>(Reader)!;

    /// <summary>Writes each entry that fits on one line, so that a change to a card is a one-line diff.</summary>
    public static void Save(JObject data, string file)
    {
        File.WriteAllText(file, "{\n" + string.Join(",\n", data.Properties().Select(entry => "  " + Lay(entry, "  "))) + "\n}\n");

        // The taken parameter is the width of the property name already on the line. After an
        // indent of 2 and the 8 characters of "card": with its space, a value of up to 160
        // characters stays on the line. Longer containers put each child on its own line, two
        // spaces deeper; a long plain value is never split.
        static string Lay(JToken token, string indent, int taken = 0)
        {
            if (token is JProperty property)
            {
                var name = JsonConvert.ToString(property.Name) + ": ";
                return name + Lay(property.Value, indent, name.Length);
            }
            var line = InLine(token);
            if (token is not JContainer container || indent.Length + taken + line.Length <= 170)
                return line;
            var (open, close) = token is JArray ? ('[', ']') : ('{', '}');
            return $"{open}\n{string.Join(",\n", container.Children().Select(child => $"{indent}  {Lay(child, indent + "  ")}"))}\n{indent}{close}";
        }

        // An empty object falls through to the last case and becomes {} without inner spaces.
        static string InLine(JToken token) =>
            token switch
            {
                JObject { Count: > 0 } thing =>
                    $"{{ {string.Join(", ", thing.Properties().Select(entry => $"{JsonConvert.ToString(entry.Name)}: {InLine(entry.Value)}"))} }}",
                JArray list => $"[{string.Join(", ", list.Select(InLine))}]",
                _ => token.ToString(Formatting.None),
            };
    }
}
