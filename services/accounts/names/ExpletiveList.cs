using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The words that may not occur in a display name.</summary>
public sealed class ExpletiveList : JsonConfigSingleton<ExpletiveList, JArray>
{
    private List<string> expletives = [];
    private int minExpletiveLength = int.MaxValue;

    protected override string ConfigFileName => "Server/KeepInProduction/expletives.json";

    /// <summary>Returns whether a listed word occurs anywhere in the text, in any letter case.</summary>
    public bool ContainsExpletives(string text)
    {
        var lowerCase = text.ToLowerInvariant();
        return lowerCase.Length > 0 && lowerCase.Length >= minExpletiveLength && expletives.Exists(lowerCase.Contains);
    }

    protected override void DeserialiseJsonConfig(JArray json)
    {
        expletives = [.. json.Select(word => ((string)word!).ToLowerInvariant())];
        minExpletiveLength = expletives.Select(word => word.Length).DefaultIfEmpty(int.MaxValue).Min();
    }
}
