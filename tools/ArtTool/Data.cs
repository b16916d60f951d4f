using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Art;

/// <summary>Reads the files that authors write. A word that nothing knows is an error and not a silence.</summary>
public static class Data
{
    public static readonly JsonSerializer Reader = JsonSerializer.Create(new()
    {
        MissingMemberHandling = MissingMemberHandling.Error,
        ContractResolver = new CamelCasePropertyNamesContractResolver(),
        Converters = { new StringEnumConverter() },
    });

    public static JObject Load(string file)
    {
        using var reader = new JsonTextReader(File.OpenText(file));
        return JObject.Load(reader, new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error });
    }

    public static T As<T>(this JToken data) => data.ToObject<T>(Reader)!;
}
