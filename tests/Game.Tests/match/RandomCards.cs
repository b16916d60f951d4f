using Newtonsoft.Json.Linq;

/// <summary>
/// Generates cards with random effects and arguments. The reader refuses some; the rest must not break a match.
/// </summary>
internal sealed class RandomCards(RandomEntry random)
{
    private static readonly string[] Kinds =
    [
        "Attack",
        "Defend",
        "Buff",
        "Buff",
        "Buff",
        "Item",
        "ComboAtt",
        "ComboDef",
        "ComboBuf",
        "Hero",
    ];
    private static readonly string[] Reach = ["Fire", "Water", "Mechanical"];

    public CardsAsset Write(int count)
    {
        var cards = CardFiles.Parse(new JArray(Enumerable.Range(1, count).Select(Card)).ToString(), "random", out var problems);
        var refused = problems.Select(static problem => problem.Entry).ToHashSet();
        return new CardsAsset([], cards.Where(card => !refused.Contains(card.frontFacingName)));
    }

    private JObject Card(int id)
    {
        var kind = Pick(Kinds);
        var card = new JObject
        {
            ["id"] = id,
            ["name"] = $"{kind} {id}",
            ["type"] = kind,
            ["effects"] = List(1, 3, Container),
        };
        if (Happens(30))
            card["tags"] = List(1, 2, () => Pick(Enum.GetNames<CardTags>()[1..]));
        if (kind is "Hero")
            (card["health"], card["stats"]) = (Number(5, 35), new JArray(Reach.Select(static element => $"premium {element}")));
        else if (kind is "Item")
            (card["weight"], card["stats"]) = (Number(1, 2), new JArray(Pick(Reach)));
        else if (kind.StartsWith("Combo", StringComparison.Ordinal))
            card["cost"] = List(2, 3, static () => "Any");
        else if (Happens(50))
            card["element"] = Pick(Reach);
        if (kind is "Hero" or "Item" && Happens(50))
            card["abilities"] = List(1, 2, Ability);
        if (kind is "Buff" or "ComboBuf" && Happens(70))
            card["corners"] = List(1, 4, Corner);
        return card;
    }

    private JToken Corner()
    {
        var corner = new JObject { ["value"] = Happens(70) ? Number(1, 3) : "empty", ["smooth"] = Happens(70) };
        if (Happens(15))
            corner["value"] = "X";
        else if (Happens(50))
            corner["effects"] = List(1, 2, Container);
        else if (Happens(40))
            corner["abilities"] = Ability();
        return corner;
    }

    private JToken Ability() => new JObject { ["type"] = Pick("Attack", "Defend", "Ability"), ["effects"] = List(1, 2, Effect) };

    private JToken Container()
    {
        var container = new JObject { ["do"] = List(1, 3, Effect) };
        if (Happens(45))
            container["on"] = Word(Pick(Enum.GetValues<TriggerType>()[1..]), Layouts.Of);
        else if (Happens(25))
            container["when"] = Pick(Enum.GetNames<CardEffectContainerFlags>()[1..]);
        if (Happens(30))
            container[Pick("if", "ifAny")] = List(1, 2, () => Word(Pick(Enum.GetValues<ConditionType>()), Layouts.Of));
        return container;
    }

    private JToken Effect() =>
        Happens(30)
            ? Word(
                Pick([.. Enum.GetValues<BespokeEffectType>().Where(static type => type != BespokeEffectType.None)]),
                static type => Layouts.Of(EffectType.Bespoke, type)
            )
            : Word(
                Pick([.. Enum.GetValues<EffectType>().Where(static type => type is not (EffectType.None or EffectType.Bespoke))]),
                static type => Layouts.Of(type, BespokeEffectType.None)
            );

    private JToken Word<T>(T word, Func<T, Argument[]> layout)
        where T : struct, Enum
    {
        var arguments = layout(word);
        if (arguments.Length == 0)
            return word.ToString();
        var entry = new JObject { [word.ToString()] = Value(arguments[0]) };
        foreach (var argument in arguments[1..])
            if (argument.DefaultValue is null || Happens(35))
                entry[argument.Name] = Value(argument);
        return entry;
    }

    private JToken Value(Argument argument) =>
        argument.Kind switch
        {
            ArgumentKind.Comparison => $"{Pick("<", ">", "=")} {Number(0, 5)}",
            ArgumentKind.Amount or ArgumentKind.BareAmount => Happens(20) ? Pick("corner", "all") : Number(0, 5),
            _ when argument.Type == typeof(int) => Number(0, 3),
            _ when argument.Type == typeof(bool) => Happens(50),
            _ => Pick([.. ContentEntry.WordsOf(argument.Type).Where(static word => word != nameof(TargetType.DO_NOT_USE))]),
        };

    private JArray List(int least, int most, Func<JToken> make) => new(Enumerable.Range(0, Number(least, most)).Select(_ => make()));

    private T Pick<T>(params T[] choices) => choices[random.Range(0, choices.Length - 1)];

    private int Number(int least, int most) => random.Range(least, most);

    private bool Happens(int percent) => random.Range(1, 100) <= percent;
}
