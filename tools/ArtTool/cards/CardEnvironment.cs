using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>
/// An environment for card art: its sky, its light, and the layers behind and in front of the subject.
/// </summary>
public sealed record CardEnvironment
{
    public JObject Light { get; init; } = [];

    public JObject Sky { get; init; } = [];

    /// <summary>How far a bright place is darkened behind the subject, from 0 to 1.</summary>
    public float Gloom { get; init; }

    public string Rim { get; init; } = "#ffffff";

    public string[] Sparks { get; init; } = ["#ffffff", "#ffffff"];

    public IReadOnlyList<Layer> Back { get; init; } = [];

    public IReadOnlyList<Layer> Front { get; init; } = [];
}
