using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

/// <summary>
/// Checks card texts against card effects. Each effect has a fixed phrase, so that the same thing is always worded the same way. A
/// text must contain the phrase of each effect, in a sentence that says when it happens, and nothing else.
/// </summary>
public sealed partial class CardTexts
{
    /// <summary>The longest text that fits a card's face without shrinking.</summary>
    private const int MaxLetters = 88;

    /// <summary>The longest name that fits a card's face. A buff has less space, between its corners.</summary>
    private const int MaxNameLetters = 31;
    private const int MaxBuffNameLetters = 28;

    private const string TopsDiscardPile = "while this tops your discard pile";
    private const string EntersPlay = "when it enters play";
    private const string LeavesPlay = "when it leaves play";
    private const string Expires = "when it expires";

    private readonly JObject card;
    private readonly string text;

    /// <summary>Problems of the effects. While there are any, the text is not compared with them.</summary>
    private readonly HashSet<string> problems = [];

    /// <summary>What the effects do, but no phrase says yet. While there is anything, the text is not compared with them.</summary>
    private readonly HashSet<string> unphrased = [];

    /// <summary>What the effects do. Each phrase has words of its own in the text.</summary>
    private readonly List<Phrase> phrases = [];

    /// <summary>What the text says once, for all effects that it concerns.</summary>
    private readonly HashSet<string> mentions = [];

    private CardTexts(JObject card)
    {
        this.card = card;
        text = (string?)card["text"] ?? "";
        var type = (string?)card["type"];
        var actsFromDiscardPile = card["tags"]?.ToString().Contains("IsActiveWhenOnDiscardPile") == true;
        var corners = Several(card["corners"]).Concat(Several(card["turns"] ?? card["stays"]).Select(ToCorner)).ToArray();
        var staysInPlay = type is "Buff" or "ComboBuf" or "Item" or "Hero";
        if (staysInPlay && card.SelectTokens("$..else").Any())
            problems.Add("have an \"else\", which stops a card that stays in play: write a second container with the opposite condition");
        if (card["each"] is not null && (card["turns"] ?? card["stays"]) is null)
            problems.Add("have an \"each\", which does nothing without \"turns\" or \"stays\"");
        var scope = new Scope
        {
            IsAttack = type is "Attack" or "ComboAtt",
            IsRepeated = staysInPlay || actsFromDiscardPile,
            Numbers = NumbersOf(corners),
        };

        ReadEffects(card["effects"], scope with { Leads = actsFromDiscardPile ? [TopsDiscardPile] : [] });
        ReadAbilities(card["abilities"], scope);
        foreach (var alike in corners.GroupBy(static corner => $"{corner["effects"]}{corner["abilities"]}"))
        {
            var numbers = NumbersOf(alike);
            var lead =
                numbers.Length == 0 ? "on an empty corner"
                : numbers.Length < scope.Numbers.Length ? $"when it shows {string.Join(" or ", numbers)}"
                : $"when it shows ({string.Join(" or ", numbers)}|a number)|on a number";
            var inCorner = scope with { IsCorner = true, Numbers = numbers, Leads = alike.Count() == corners.Length ? [] : [lead] };
            ReadEffects(alike.First()["effects"], inCorner);
            ReadAbilities(alike.First()["abilities"], inCorner);
        }
    }

    /// <summary>One line for each mistake.</summary>
    public static IEnumerable<string> Check(string folder) => ReadAll(folder).SelectMany(static card => card.Check());

    /// <summary>One line for each text that cannot be compared with its effects. That is no mistake of its author.</summary>
    public static IEnumerable<string> ListUnchecked(string folder) =>
        ReadAll(folder)
            .Where(static card => card.unphrased.Count > 0)
            .Select(static card =>
                $"{card.card["name"]}: compare its text with its effects yourself, because there is no phrase yet for {string.Join(", ", card.unphrased)}"
            );

    private static IEnumerable<CardTexts> ReadAll(string folder) =>
        CardFiles
            .FindFiles(folder)
            .SelectMany(static file => JArray.Parse(File.ReadAllText(file)).OfType<JObject>())
            .Select(static card => new CardTexts(card));

    private IEnumerable<string> Check()
    {
        var name = (string?)card["name"] ?? "";
        var maxNameLetters = (string?)card["type"] is "Buff" or "ComboBuf" ? MaxBuffNameLetters : MaxNameLetters;
        if (name.Length > maxNameLetters)
            yield return $"{name}, name: is {name.Length} letters long, more than {maxNameLetters}";

        if (text.Length > MaxLetters)
            yield return $"{name}, text: is {text.Length} letters long, more than {MaxLetters}: \"{text}\"";
        foreach (var problem in problems)
            yield return $"{name}, effects: {problem}";
        foreach (var mistake in problems.Count + unphrased.Count == 0 ? Compare() : [])
            yield return $"{name}, text: {mistake}: \"{text}\"";
    }

    private IEnumerable<string> Compare()
    {
        if (phrases.Count == 0)
        {
            var isMotto = card["stats"] is not null && !RuleWord().IsMatch(text); // A hero or an item may have one instead of effects.
            if (text.Length > 0 && !isMotto)
                yield return "says what the card does, but it has no effects";
            yield break;
        }

        var leads = phrases.SelectMany(static phrase => phrase.Leads).Distinct().ToArray();
        var rest = text;
        var unsaid = new List<string>();
        foreach (var phrase in phrases)
        {
            if (Find(phrase.Pattern, rest).FirstOrDefault(match => IsLed(phrase, match.Index, leads)) is { } found)
                rest = Blank(rest, found);
            else
                unsaid.Add(DescribeUnsaid(phrase, rest));
        }
        unsaid.AddRange(mentions.Where(mention => !Find(mention, text).Any()).Select(ExampleOf));
        foreach (var found in mentions.Concat(leads).SelectMany(words => Find(words, text)))
            rest = Blank(rest, found);

        var undone = rest.Split('|', '.', ',', ':')
            .Select(static words => words.Trim())
            .Where(static words => !JoiningWords().IsMatch(words))
            .ToList();
        if (undone.Remove("instead"))
            yield return "says \"instead\", but the card does both: docs/cards.md explains \"else\"";
        if (undone.Count > 0)
            yield return $"says {Quote(undone)}, but {(unsaid.Count > 0 ? $"its effects mean {Quote(unsaid)}" : "none of its effects does that")}";
        else if (unsaid.Count > 0)
            yield return $"does not say {Quote(unsaid)}, which its effects do";
    }

    private static string DescribeUnsaid(Phrase phrase, string rest)
    {
        var isMisplaced = Find(phrase.Pattern, rest).Any(); // in a sentence with a condition, for example
        string[] leads =
            phrase.Leads.Any() ? [.. phrase.Leads]
            : isMisplaced ? ["in any case"]
            : [];
        return string.Join(", ", leads.Append(phrase.Pattern).Select(ExampleOf));
    }

    /// <summary>Whether the sentence at an index has the leads that a phrase needs, and none before it that belong to other phrases.</summary>
    private bool IsLed(Phrase phrase, int index, string[] leads)
    {
        var ends = SentenceEnd().Matches(text).Select(static end => end.Index).ToArray();
        var start = ends.LastOrDefault(end => end < index);
        var end = ends.FirstOrDefault(end => end > index, text.Length);
        return phrase.Needed.All(lead => Find(lead, text[start..end]).Any())
            && !leads.Except(phrase.Leads).Any(lead => Find(lead, text[start..index]).Any());
    }

    private static IEnumerable<Match> Find(string words, string text) =>
        Regex.Matches(text, $@"(?<!\w)(?:{words})(?!\w)", RegexOptions.IgnoreCase);

    private static string Blank(string text, Match found) =>
        text[..found.Index] + new string('|', found.Length) + text[(found.Index + found.Length)..];

    private static string Quote(IEnumerable<string> texts) => string.Join(" and ", texts.Select(static text => $"\"{text}\""));

    /// <summary>Returns a text that matches a phrase: without what is optional, and with the first of several choices.</summary>
    private static string ExampleOf(string phrase) => Choice().Replace(OptionalPart().Replace(phrase, ""), "$1").Split('|')[0];

    private static IEnumerable<JToken> Several(JToken? value) =>
        value is JArray many ? many
        : value is null or { Type: JTokenType.Null } ? []
        : [value];

    /// <summary>Returns the long form of a corner from "turns" or "stays".</summary>
    private JToken ToCorner(JToken value) => new JObject { ["value"] = value, ["effects"] = value.ToString() == "X" ? null : card["each"] };

    private static string[] NumbersOf(IEnumerable<JToken> corners) =>
        [.. corners.Select(static corner => $"{corner["value"]}").Where(static value => int.TryParse(value, out _)).Distinct()];

    private void ReadAbilities(JToken? abilities, Scope scope)
    {
        if (Several(abilities).Count() > CardInPlay.MaxAbilities)
            problems.Add($"have more than {CardInPlay.MaxAbilities} abilities: the others are never offered");
        foreach (var ability in Several(abilities))
        {
            mentions.Add("ability:");
            ReadEffects(ability["effects"], scope with { IsAttack = (string?)ability["type"] == "Attack", IsRepeated = false });
        }
    }

    private void ReadEffects(JToken? effects, Scope scope)
    {
        var containers = Several(effects).Select(ToContainer).ToArray();
        for (var i = 0; i < containers.Length; i++)
        {
            var container = containers[i];
            var isPlayed = container.SelectTokens("$..IsOnTopOfDiscardPile").Any(static isOnTop => !(bool)isOnTop);
            string[] waits =
            [
                .. Several(container["on"]).Select(trigger => SayOn(trigger, scope)),
                .. Several(container["when"]).Select(SayWhen),
            ];
            string[] moments = [.. isPlayed ? [] : scope.Leads, .. waits];
            var conditions = SayIf(container, scope);
            var isRepeated = scope.IsRepeated && !isPlayed && moments.All(static moment => moment == TopsDiscardPile);
            if (isRepeated && conditions.All(static condition => condition.If != LaterTurns))
                if (Several(container["do"]).Any(effect => new Part(effect, scope).IsCarriedOut))
                    mentions.Add("each turn");
            CheckMoments(waits, scope);

            // Two containers with opposite conditions are worded like one with an "else".
            var otherwise = container["else"];
            if (otherwise is null && i + 1 < containers.Length && AreOpposites(container, containers[i + 1], scope))
            {
                otherwise = containers[++i]["do"];
                if (ChangesItsCondition(container, scope))
                    problems.Add(
                        "the first of two opposite containers changes its own condition, so the second can happen too: put it last"
                    );
            }
            AddPhrases(Say(container["do"], scope), Say(otherwise, scope), moments, conditions);
        }
    }

    /// <summary>Reports effects that the game accepts, but does less often than their author expects.</summary>
    /// <param name="waits">The phrases of their "on" and "when". Empty ones have no phrase yet.</param>
    private void CheckMoments(string[] waits, Scope scope)
    {
        if (!scope.IsRepeated && waits.Any(static wait => wait.Length > 0))
            problems.Add("never happen: \"on\" and \"when\" need a card that stays in play, and are not for abilities");
        if (scope.IsCorner && waits.Any(static wait => wait is EntersPlay or Expires or LeavesPlay))
            problems.Add(
                "can miss their moment: what happens when a buff enters or leaves play belongs into its \"effects\", not into its corners"
            );
    }

    private void AddPhrases(List<string> effects, List<string> otherEffects, string[] moments, (string If, string Unless)[] conditions)
    {
        if (otherEffects.Count == 0)
        {
            string[] leads = [.. moments, .. conditions.Select(static condition => condition.If)];
            phrases.AddRange(effects.Select(words => new Phrase(words, leads, [])));
            return;
        }

        // The text may name either of two opposite conditions. What happens in both cases is said once.
        var always = otherEffects.Where(effects.Remove).ToArray();
        otherEffects.RemoveAll(always.Contains);
        phrases.AddRange(always.Select(words => new Phrase(words, moments, [])));
        phrases.AddRange(
            effects.Select(words => new Phrase(words, [], [.. moments, .. conditions.Select(static condition => condition.If)]))
        );
        phrases.AddRange(
            otherEffects.Select(words => new Phrase(words, [], [.. moments, .. conditions.Select(static condition => condition.Unless)]))
        );
        mentions.UnionWith(moments);
        mentions.UnionWith(conditions.Select(static condition => $"{condition.If}|{condition.Unless}"));
        if (effects.Count > 0 && otherEffects.Count > 0)
            mentions.Add("instead|otherwise");
    }

    private static JObject ToContainer(JToken part) =>
        part is JObject container && container.ContainsKey("do") ? container : new JObject { ["do"] = part };

    private bool AreOpposites(JObject container, JObject other, Scope scope) =>
        JToken.DeepEquals(container["on"], other["on"])
        && JToken.DeepEquals(container["when"], other["when"])
        && SayIf(container, scope) is [var condition]
        && SayIf(other, scope) is [var opposite]
        && condition.If == opposite.Unless;

    /// <summary>Whether a condition may no longer hold after the effects that depend on it.</summary>
    private static bool ChangesItsCondition(JObject container, Scope scope)
    {
        return ConditionsOf(container, scope)
            .Any(condition => Several(container["do"]).Any(effect => Changes(new Part(effect, scope), condition)));

        static bool Changes(Part effect, Part condition) =>
            effect.Target == condition.Target
            && (condition.Name, effect.Name) switch
            {
                ("Health", "Heal") or ("HandSize", "DrawCards") or ("BuffsInPlay", "MoveBuffsIntoPlay") => condition.IsLess,
                ("Health", "Damage") or ("HandSize", "Discard") or ("BuffsInPlay", "RemoveBuffs" or "ReturnBuffs") => !condition.IsLess,
                _ => false,
            };
    }

    /// <summary>Where the effects being read stand in their card.</summary>
    private sealed record Scope
    {
        /// <summary>Whether effects without a target hit the enemy. Elsewhere they act on the card's own player.</summary>
        public bool IsAttack { get; init; }

        /// <summary>Whether effects without a trigger are done in each turn.</summary>
        public bool IsRepeated { get; init; }

        /// <summary>Whether they belong to a corner. It is not shown yet when its card enters play, and no longer when it expires.</summary>
        public bool IsCorner { get; init; }

        /// <summary>The numbers that the card can show while they are done.</summary>
        public string[] Numbers { get; init; } = [];

        /// <summary>What a sentence must say for them to be done.</summary>
        public string[] Leads { get; init; } = [];
    }

    /// <param name="Pattern">A pattern of what an effect is called.</param>
    /// <param name="Needed">Patterns that the same sentence must contain: when and if the effect is done.</param>
    /// <param name="Optional">Patterns that it may contain.</param>
    private sealed record Phrase(string Pattern, string[] Needed, string[] Optional)
    {
        public IEnumerable<string> Leads => Needed.Concat(Optional);
    }

    /// <summary>A sentence that begins with "It" goes on about the same thing.</summary>
    [GeneratedRegex(@"\.(?! It )|:|,? otherwise\b", RegexOptions.IgnoreCase)]
    private static partial Regex SentenceEnd();

    [GeneratedRegex(@"^(\s|\b(and|but|then|also|to|it|you)\b)*$", RegexOptions.IgnoreCase)]
    private static partial Regex JoiningWords();

    [GeneratedRegex(@"\d|\b(ability|damage|deal|discard|draw|heal|play|turn)s?\b", RegexOptions.IgnoreCase)]
    private static partial Regex RuleWord();

    [GeneratedRegex(@"\([^()]*\)\?")]
    private static partial Regex OptionalPart();

    [GeneratedRegex(@"\(([^()|]*)[^()]*\)")]
    private static partial Regex Choice();
}
