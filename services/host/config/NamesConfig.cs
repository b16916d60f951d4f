using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The names shown for AI opponents.</summary>
public sealed class NamesConfig
{
    [JsonProperty("aiNames")]
    public List<string>? AINames { get; set; }

    /// <summary>Returns false if there are no names.</summary>
    public bool TryGetRandomAIName([NotNullWhen(true)] out string? name)
    {
        name = AINames.IsNullOrEmpty() ? null : AINames[World.Current.Random.Next(AINames.Count)];
        return name is not null;
    }
}
