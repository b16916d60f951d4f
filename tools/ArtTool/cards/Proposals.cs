/*
 * Fills the gaps in the card art file with starting entries. Add takes the cards in a fixed order,
 * skips those that have an entry, and picks for each a place by its element, the unused icon with
 * the best Likeness, and a material by the words in the icon's name. The growing number of entries
 * rotates places, sides and colours, so the same input gives the same proposals. The file is saved
 * once, at the end, and only if something was added.
 */
using Newtonsoft.Json.Linq;

namespace Art;

/// <summary>
/// Proposes art for cards that have none: an environment of the card's element, an unused icon that matches its name, and a
/// contrasting colour. An author refines it.
/// </summary>
public sealed class Proposals(string collection)
{
    /// <summary>The material to propose for an icon whose name contains one of the words.</summary>
    private static readonly (string Material, string[] Words)[] Materials =
    [
        ("polished", ["sword", "axe", "blade", "spear", "ring", "crown", "key", "clock", "watch", "bell", "chalice", "knife"]),
        ("metal", ["helm", "helmet", "armor", "shield", "gear", "robot", "mecha", "bot", "cannon", "bomb", "hammer", "wrench"]),
        ("fur", ["wolf", "bear", "fox", "cat", "lion", "tiger", "rat", "rabbit", "horse", "dog", "deer", "boar"]),
        ("feathers", ["bird", "owl", "raven", "eagle", "wing", "wings", "feather", "harpy", "griffin"]),
        ("scales", ["dragon", "snake", "lizard", "fish", "serpent", "hydra", "scorpion", "wyvern"]),
        ("stone", ["stone", "rock", "golem", "statue", "temple", "tower", "castle", "grave", "throne"]),
        ("bone", ["skull", "bone", "bones", "skeleton", "horn", "tooth"]),
        ("bark", ["tree", "root", "roots", "branch", "wood"]),
        ("leaf", ["leaf", "flower", "lotus", "rose", "vine", "plant"]),
        ("crystal", ["crystal", "gem", "ice", "diamond", "prism"]),
        ("glass", ["flask", "potion", "bottle", "vial", "drop", "ball"]),
        ("cloth", ["cloak", "hood", "robe", "sail", "kite", "ghost", "banner"]),
    ];

    /// <summary>For each order, the colours that contrast with its environments. They are used in turn.</summary>
    private static readonly Dictionary<string, string[]> Contrasts = new()
    {
        ["astral"] = ["gold", "ivory", "copper", "jade", "red"],
        ["dread"] = ["ivory", "red", "gold", "rose", "azure"],
        ["mountain"] = ["steel", "jade", "azure", "ivory", "ink"],
        ["nature"] = ["red", "ivory", "violet", "amber", "rose"],
        ["storm"] = ["gold", "red", "rose", "copper", "ivory"],
        ["tech"] = ["azure", "red", "jade", "steel", "ink"],
        ["none"] = ["red", "azure", "ink", "steel", "wine"],
    };

    public void Add()
    {
        var art = Data.Load(CardArt.File);
        // The collection is a JSON file with an "icons" object, whose property names are the icon
        // names.
        var subjects = ((JObject)Data.Load(collection)["icons"]!).Properties().Select(icon => icon.Name).ToList();
        // Looks at every depth, so icons in the layers and shapes of a card count as taken too.
        var taken = art.Descendants()
            .OfType<JProperty>()
            .Where(word => word.Name == "icon")
            .Select(word => (string?)word.Value)
            .ToHashSet();
        var places = Data.Load("content/art/environments.json").Properties().Select(place => place.Name).ToList();
        var before = art.Count;
        // Earlier cards have first choice of the icons. Ordinal order of the files keeps that
        // choice the same on every machine.
        foreach (
            var card in Directory
                .EnumerateFiles("content/cards", "*.json")
                .Order(StringComparer.Ordinal)
                .SelectMany(file => JArray.Parse(File.ReadAllText(file)).Cast<JObject>())
        )
        {
            var id = (string)card["id"]!;
            if (art.ContainsKey(id))
                continue;
            var element = ElementOf(card);
            var order = Gems.OrderOf(element);
            // A place belongs to the element that its name has before the first hyphen. An element
            // without places gets "road".
            var free = places.Where(place => place.Split('-')[0] == element).DefaultIfEmpty("road").ToList();
            // An icon must still be free, because MaxBy gives null for an empty sequence. Likeness
            // counts shared first letters from four upwards: for the card "Dragon Rider", "dragon"
            // scores 6 - 0.06 = 5.94 and beats "dragon-head" with 6 - 0.11 = 5.89. If nothing
            // matches, the shortest name wins.
            var icon = subjects.Where(subject => !taken.Contains(subject)).MaxBy(subject => Likeness(subject, (string)card["name"]!))!;
            taken.Add(icon);
            // The entry joins the file only after it is built, so Count is the same throughout.
            // With 7 entries and 3 places, a storm card gets the second place, light from the
            // right and the colour "rose". The material needs a whole word of the icon's name, and
            // the first matching row wins: "stone-axe" is "polished", not "stone". Without a match
            // it is "hide".
            art[id] = new JObject
            {
                ["card"] = card["name"],
                ["in"] = free[art.Count % free.Count],
                ["from"] = art.Count % 2 == 0 ? "left" : "right",
                ["subject"] = new JObject
                {
                    ["icon"] = icon,
                    ["as"] = Materials.FirstOrDefault(material => icon.Split('-').Any(material.Words.Contains)).Material ?? "hide",
                    ["ramp"] = Contrasts[order][art.Count % Contrasts[order].Length],
                },
            };
            Console.WriteLine($"{id} {card["name"]}: {icon}");
        }
        // Entries are only added, never replaced, so an equal count means that nothing has
        // changed.
        if (art.Count == before)
            Console.WriteLine("Every card has its art");
        else
            Data.Save(art, CardArt.File);
    }

    /// <summary>
    /// Falls back from the element to the first cost, the first stat and then "Any". Only the last
    /// word counts, in lower case: "2 Fire" becomes "fire", the form that the names of places are
    /// compared with.
    /// </summary>
    private static string ElementOf(JObject card)
    {
        var word = (string?)card["element"] ?? (string?)card["cost"]?.First ?? (string?)card["stats"]?.First ?? "Any";
        return word.Split(' ')[^1].ToLowerInvariant();
    }

    /// <summary>
    /// Scores an icon's name by the word prefixes that it shares with the card's. Ties go to shorter names, which show a single
    /// thing.
    /// </summary>
    private static float Likeness(string icon, string card) =>
        icon.Split('-')
            .Sum(part =>
                card.ToLowerInvariant()
                    .Split(' ')
                    .Max(word => part.Zip(word).TakeWhile(pair => pair.First == pair.Second).Count() is var same and >= 4 ? same : 0f)
            )
        - icon.Length * 0.01f;
}
