using System.Globalization;
using Newtonsoft.Json.Linq;

/// <content>Reads the arguments of an effect, and words those that many phrases share.</content>
public sealed partial class CardTexts
{
    private enum Target
    {
        You,
        Enemy,
        Anyone,
        Attacker,
    }

    /// <summary>An effect, a trigger or a condition with its arguments, and the usual wording of some. It notes which were read.</summary>
    private sealed class Words(JToken json, Scope scope)
    {
        private readonly HashSet<string> read = [];

        public string Word { get; } = json is JObject part ? part.Properties().First().Name : json.ToString();

        /// <summary>The main argument.</summary>
        public string Chief { get; } = json is JObject part ? part.Properties().First().Value.ToString() : "1";

        public string? this[string argument]
        {
            get
            {
                read.Add(argument);
                return json is JObject part && part[argument] is { } value && value.ToString() != "Any" ? value.ToString() : null;
            }
        }

        public IEnumerable<string> Unread =>
            json is JObject part ? part.Properties().Skip(1).Select(static property => property.Name).Except(read) : [];

        /// <summary>The main argument as an amount. That of a corner is worded by its position, or by the only number it shows.</summary>
        public string Amount =>
            !Chief.StartsWith("corner", StringComparison.Ordinal) ? Chief
            : scope.Numbers.Length == 1 ? $"({scope.Numbers[0]}|this corner|it|that much)"
            : "(this corner|it|that much)";

        /// <summary>What is added to a corner, or null.</summary>
        public string? More => Chief.StartsWith("corner +", StringComparison.Ordinal) ? Chief["corner +".Length..].Trim() : null;

        /// <summary>The least number for which "> 2" holds, or "&lt; 3" does not.</summary>
        public int Limit => int.TryParse(Chief.AsSpan(1), out var number) && Chief[0] == '<' ? number : number + 1;

        /// <summary>Whether a condition holds for small numbers.</summary>
        public bool IsLess => Chief[0] == '<' || (Chief[0] == '=' && Limit == 1) || Chief == "False";

        /// <summary>Whether a condition compares with an exact number. No text says that, except for 0.</summary>
        public bool IsExact => json is JObject && Chief != "= 0" && int.TryParse(Chief.TrimStart('=', ' '), out _);

        public bool IsOptional => OptionalArguments.Count(argument => this[argument] == "True") > 0;

        public Target Target =>
            (this["target"] ?? this["who"] ?? this["owner"] ?? (Enum.IsDefined(typeof(TargetType), Chief) ? Chief : null)) switch
            {
                "Self" => Target.You,
                "Attacker" => Target.Attacker,
                "AllOrAnyone" => Target.Anyone,
                "Recipient" => scope.IsAttack ? Target.Enemy : Target.You,
                null => Word switch
                {
                    "DamageReceived" or "ThisBuffRemoved" => Target.Anyone,
                    "AttackReceived" => Target.Enemy,
                    "Damage" or "Discard" or "RemoveBuffs" or "ReturnBuffs" or "RemoveItems" when scope.IsAttack => Target.Enemy,
                    _ => Target.You,
                },
                _ => Target.Enemy,
            };

        /// <summary>The kind of cards that it concerns, such as "Fire action ", or nothing.</summary>
        public string Kind => Adjective(this["element"]) + Adjective(this["cardType"]?.ToLowerInvariant());

        public string Card
        {
            get
            {
                var category = this["cardCategory"] ?? (Enum.IsDefined(typeof(CardCategory), Chief) ? Chief : null);
                return category switch
                {
                    "Attack" => $"{Kind}attack( card)?",
                    "Defend" => $"{Kind}defend card",
                    "Buff" => $"{Kind}buff",
                    "Item" => $"{Kind}item",
                    _ => $"{Kind}card".Replace("combo card", "combo"),
                };
            }
        }

        public string Buffs
        {
            get
            {
                var upTo = IsOptional ? "up to " : "";
                return (Target, Amount) switch
                {
                    (Target.You, "1") => $"one of your {Kind}buffs",
                    (Target.You, "all") => $"all your {Kind}buffs",
                    (Target.You, var n) => $"{upTo}{n} of your {Kind}buffs",
                    (Target.Anyone, "1") => $"{A($"{Kind}buff")} of any hero",
                    (Target.Anyone, var n) => $"{upTo}{n} {Kind}buffs of any hero",
                    (_, "1") => $"an enemy {Kind}buff",
                    (_, "all") => $"all enemy {Kind}buffs",
                    (_, var n) => $"{upTo}{n} enemy {Kind}buffs",
                };
            }
        }

        public string Cards(string n) => n == "1" ? A(Card) : $"{n} {Card}s";

        public int Sum(string increase) =>
            int.Parse(Chief, CultureInfo.InvariantCulture) + int.Parse(this[increase]!, CultureInfo.InvariantCulture);

        public static string A(string noun) => "aeiou".Contains(char.ToLowerInvariant(noun[0])) ? $"an {noun}" : $"a {noun}";

        public static string Adjective(string? word) => word is null or "Any" ? "" : $"{word} ";
    }
}
