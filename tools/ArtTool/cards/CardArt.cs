using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>A card's picture as an author writes it: a few words, or a whole composition.</summary>
public sealed record CardArt
{
    public const string File = "content/art/cards.json";

    public enum Side
    {
        Left,
        Right,
    }

    /// <summary>The card's name, only as a note for authors.</summary>
    public string? Card { get; init; }

    /// <summary>The drawing that replaces <see cref="Subject"/>, or null.</summary>
    [JsonIgnore]
    public Drawing? Drawing { get; init; }

    /// <summary>A hero's <see cref="Drawing"/> is also cut out whole, for the menus.</summary>
    [JsonIgnore]
    public bool IsHero { get; init; }

    /// <summary>Whether the subject has the rays of a Mythic card behind it.</summary>
    public bool Mythic { get; init; }

    /// <summary>The name of the environment, from content/art/environments.json.</summary>
    public string? In { get; init; }

    /// <summary>The side that the light comes from. Vary it between neighbouring cards.</summary>
    public Side From { get; init; }

    public int? Seed { get; init; }

    /// <summary>
    /// The subject, written as a <see cref="Body"/> layer. See <see cref="Materials"/> for the short forms.
    /// </summary>
    public JObject? Subject { get; init; }

    /// <summary>The height at which the subject stands on the ground; it then has a shadow there.</summary>
    public float? Foot { get; init; }

    /// <summary>Layers between the environment and the subject.</summary>
    public IReadOnlyList<Layer> Behind { get; init; } = [];

    /// <summary>Layers in front of the subject, ideally covering its base.</summary>
    public IReadOnlyList<Layer> Front { get; init; } = [];

    /// <summary>Whether the environment's foreground layers are left out.</summary>
    public bool Open { get; init; }

    // Overrides of the environment's settings.

    public JObject? Light { get; init; }

    public JObject? Sky { get; init; }

    public IReadOnlyList<Layer>? Layers { get; init; }

    public JObject? Finish { get; init; }

    /// <summary>The art of all cards, by card id.</summary>
    public static Dictionary<string, CardArt> LoadAll()
    {
        var heroes = Data.Load<Dictionary<string, Drawing>>(Drawing.HeroesFile);
        var others = Data.Load<Dictionary<string, Drawing>>(Drawing.OthersFile);
        return Data.Load<Dictionary<string, CardArt>>(File)
            .ToDictionary(
                card => card.Key,
                card =>
                    card.Value with
                    {
                        Drawing = heroes.GetValueOrDefault(card.Key) ?? others.GetValueOrDefault(card.Key),
                        IsHero = heroes.ContainsKey(card.Key),
                    }
            );
    }

    public Scene Compose(int card, IReadOnlyDictionary<string, CardEnvironment> environments, Icons icons)
    {
        var place = In is null
            ? new CardEnvironment()
            : environments.GetValueOrDefault(In) ?? throw new InvalidDataException($"There is no environment '{In}'");
        var side = From == Side.Left ? -1 : 1;
        // A sun or moon must be fully visible beside the subject. A plain glow can be nearer to the edge.
        var lamp = Merge(place.Light, Light);
        lamp["x"] ??= Scene.CardWidth / 2 + side * (lamp.ContainsKey("disc") ? 52 : 70);
        var finish = new JObject
        {
            ["sparks"] = new JArray(
                new JObject
                {
                    ["colour"] = place.Sparks[0],
                    ["otherColour"] = place.Sparks[1],
                    ["blurred"] = true,
                }
            ),
        };
        var drawn = Drawing?.OnCard(icons) ?? [];
        Layer[] glory = Mythic ? [new Gloom { Amount = 0.4f }, new Glory { Y = IsHero ? 110 : 140 }] : [];
        IReadOnlyList<Layer> layers = Layers is not null
            ? [.. Layers, .. drawn]
            :
            [
                .. place.Back,
                new Shafts { Power = 0.25f },
                new Gloom { Amount = place.Gloom },
                .. glory,
                .. Behind,
                .. Figure(place, side, icons),
                .. drawn,
                .. Open ? [] : place.Front,
                .. Front,
                new Shafts
                {
                    Power =
                        IsHero ? 0
                        : place.Gloom > 0 ? 0.1f
                        : 0.3f,
                },
            ];
        return new()
        {
            Seed = Seed ?? card % 9973,
            Light = lamp.As<Light>(),
            Sky = Merge(place.Sky, Sky).As<Sky>(),
            Layers = layers,
            Finish = Merge(finish, Finish).As<Finish>(),
        };
    }

    private IEnumerable<Layer> Figure(CardEnvironment place, int side, Icons icons)
    {
        if (Subject is null)
            yield break;
        var usual = Subject.ContainsKey("icon")
            ? new JObject
            {
                ["x"] = 128,
                ["y"] = 146,
                ["size"] = 220,
            }
            : null;
        var figure = Materials.Expand(Merge(usual, Subject));
        if (figure["draw"] is not null)
            figure["figure"] = true;
        else
            figure = Merge(
                new()
                {
                    ["holes"] = 500,
                    ["rim"] = 1.6,
                    ["rimColour"] = place.Rim,
                    ["shadow"] = 0.6,
                    ["aura"] = 0.2,
                    ["key"] = new JArray(side * 0.5, -0.62, 0.6),
                    ["gap"] = "#241a24",
                    ["figure"] = true,
                },
                figure
            );
        var layer = figure.As<Layer>();
        if (Foot is { } foot && layer is Body { Shapes: [var first, ..] } body)
        {
            var extent = first.Extent(icons);
            yield return new Shade
            {
                X = extent.MidX,
                Y = foot,
                Width = extent.Width * 0.55f,
                Height = 9,
                Amount = 0.75f,
            };
            layer = body with { Shapes = [.. body.Shapes.Select(shape => shape with { Y = shape.Y + foot - extent.Bottom })] };
        }
        yield return layer;
    }

    private static JObject Merge(JObject? one, JObject? other)
    {
        var both = (JObject?)one?.DeepClone() ?? [];
        foreach (var (word, value) in other ?? [])
            both[word] = value;
        return both;
    }
}
