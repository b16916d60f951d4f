using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The names shown for AI opponents.</summary>
public sealed class NamesConfig
{
    [JsonProperty("aiNames")]
    public List<string>? AINames { get; set; }

    /// <summary>Returns the name that belongs to a random number, or false if there are no names.</summary>
    /// <param name="number">Keep it for as long as the AI must keep its name.</param>
    public bool TryGetRandomAIName(int number, [NotNullWhen(true)] out string? name)
    {
        name = AINames.IsNullOrEmpty() ? null : AINames[(int)((uint)number % AINames.Count)];
        return name is not null;
    }
}
