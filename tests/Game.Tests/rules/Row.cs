using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

/// <summary>
/// A rule as a row that a person can type: the board before, what is played, the board after.
/// <code>me hand[Slash] buffs[Ember@1]; foe 20 | play Slash | foe 16; me discard[Slash]</code>
/// A side is a health and zones (hand, deck, discard, items, buffs); "@1" is a buff's corner, from 0. After the play only
/// what is named is compared, and what a board shows that only heard of it. Plays stand one after another with commas:
/// "play Slash", "use Hero", "use Ring 2", "draw", "turn" (a whole turn), "turn Slash" (one that plays a card), "foe turn". What the seats
/// answer follows behind arrows, a question each: "play Thief -> Ember Moss -> ShuffleDeck -> foe -> none". Without one the
/// first legal answer is given; combos are paid by the AI unless the answer is "pay Flame Spark" or "pay nothing".
/// A deck that is not named holds three Moss. Cards are those of cards/basic.json, and "It", which a test writes itself:
/// a whole card entry, only its effects, or the name of one of the game's own cards. If "It" is a hero, both players have it.
/// </summary>
public sealed partial class Row : IDisposable
{
    private readonly World world = new(randomSeed: 1);
    private readonly List<string> errors = [];
    private readonly Dictionary<string, CardAsset> cards;
    private readonly Answers answers = new();
    private readonly ConsoleBoard received;

    private Row(string before, string it)
    {
        world.Log.Written += (type, text, _) =>
        {
            (type == LogType.Log ? ProcessLog : errors).Add(text);
        };
        using var current = world.Enter();
        Logging.OverrideLoggingLevel = LogType.Log;
        cards = Library(it);
        CardsAsset.Use(world, new CardsAsset([], cards.Values));
        Board = new Board { Random = new RandomEntry(1), SeatRules = answers };
        Board.EventLog.Writer = (_, line) => Lines.Add(line);
        Board.Controllers.AddRange([new Script(answers) { ID = 0 }, new Script(answers) { ID = 1 }]);
        Board.CreatePlayers();
        var sides = before.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(Side.Parse).ToArray();
        for (var i = 0; i < 2; i++)
        {
            var side = sides.SingleOrDefault(side => side.Player == i) ?? new Side(i, null, []);
            Board.players[i].NewGame(side.ToState(cards));
            foreach (var seat in Board.Controllers)
                seat.Initialise(Board.GetAllPlayerState(), static () => { });
        }
        received = new ConsoleBoard(Board.players);
        ((Script)Board.Controllers[0]).Watch = it =>
        {
            Events.Add(it);
            received.Show(it);
        };
        Me.state.SetupTurnInfo();
        Board.ResetOtherPlayersTurnInfo(Me);
        Me.state.CurrentPhase = Phase.Action;
    }

    public Board Board { get; }

    public Player Me => Board.players[0];

    public Player Foe => Board.players[1];

    /// <summary>The card that the test wrote itself.</summary>
    public CardAsset It => cards["It"];

    /// <summary>The match log.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>The information lines of the process log.</summary>
    public List<string> ProcessLog { get; } = [];

    /// <summary>All events that the seats were sent.</summary>
    public List<Events.SyncableEvent> Events { get; } = [];

    /// <summary>Plays a row and compares. The row may be looked at afterwards.</summary>
    public static Row Check(string row, string it = "")
    {
        var parts = row.Split('|', StringSplitOptions.TrimEntries);
        var board = new Row(parts[0], it);
        board.Play(parts[1]);
        board.ShouldShow(parts[2]);
        board.received.FindDifference().ShouldBeNull();
        board.errors.ShouldBeEmpty();
        return board;
    }

    public static Row Start(string before, string it = "") => new(before, it);

    /// <summary>For tests that call the rules themselves.</summary>
    public World.Scope Enter() => world.Enter();

    public void Play(string plays)
    {
        using var current = world.Enter();
        foreach (var play in plays.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var steps = play.Split("->", StringSplitOptions.TrimEntries);
            answers.Set(steps[1..]);
            var words = steps[0].Split(' ');
            var player = words[0] == "foe" ? Foe : Me;
            if (words[0] == "foe")
                words = words[1..];
            ((Script)Board.GetController(player)).Next = words[0] switch
            {
                "play" or "turn" when words.Length > 1 => (Player.ActionType.Play, Find(player.state.m_Hand, words[1])),
                "use" => (
                    words is [_, _, "2"] ? Player.ActionType.UseAbility2 : Player.ActionType.UseAbility1,
                    Find([player.state.hero, .. player.state.m_Items, .. player.state.m_BuffsInPlay], words[1])
                ),
                _ => (Player.ActionType.Draw, 0),
            };
            if (words[0] == "turn")
                player.PlayTurn();
            else
                player.TakeAction();
            answers.ShouldBeUsedUp(play);
        }

        static int Find(IEnumerable<CardInPlay> zone, string name) => zone.First(card => card.Name == name).ID;
    }

    public void ShouldShow(string after)
    {
        foreach (var side in after.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(Side.Parse))
            side.Of(Board.players[side.Player].state).ShouldBe(side.ToString(), string.Join('\n', Lines));
    }

    /// <summary>The errors that the rules have logged.</summary>
    public IReadOnlyList<string> Errors => errors;

    public void Dispose() => world.Dispose();

    private static Dictionary<string, CardAsset> Library(string it)
    {
        var entries = JArray.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "cards", "basic.json")));
        if (it.Length > 0)
        {
            var isWhole = it.TrimStart().StartsWith("\"type\"", StringComparison.Ordinal);
            var entry = char.IsLetter(it[0])
                ? OwnCard(it)
                : JObject.Parse(isWhole ? $"{{{it}}}" : $"{{\"type\": \"Attack\", \"effects\": {it}}}");
            (entry["id"], entry["name"]) = (99, "It");
            entries.Add(entry);
        }
        var cards = CardFiles.Parse(entries.ToString(), "row", out var problems);
        problems.ShouldBeEmpty();
        return cards.ToDictionary(static card => card.frontFacingName);
    }

    /// <summary>Returns a shipped card without its elements, so that the test hero can play it.</summary>
    private static JObject OwnCard(string name)
    {
        var card = Directory
            .GetFiles(CardFiles.Folder, "*.json")
            .SelectMany(static file => JArray.Parse(File.ReadAllText(file)))
            .OfType<JObject>()
            .FirstOrDefault(card => (string?)card["name"] == name)
            .ShouldNotBeNull($"No card is called {name}. Write an effect as [\"{name}\"].");
        card.Remove("element");
        if (card["cost"] is JArray cost)
            card["cost"] = new JArray(cost.Select(static _ => "Any"));
        return card;
    }

    /// <summary>One player's part of a row: a health, and zones in the order in which they are written.</summary>
    private sealed partial record Side(int Player, int? Health, List<(string Zone, string[] Cards)> Zones)
    {
        public static Side Parse(string text)
        {
            var match = Grammar().Match(text);
            match.Success.ShouldBeTrue($"'{text}' is not a side of the board");
            var zones = match
                .Groups["zone"]
                .Captures.Zip(
                    match.Groups["cards"].Captures,
                    (zone, cards) => (zone.Value, cards.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                );
            return new Side(
                match.Groups["who"].Value == "me" ? 0 : 1,
                match.Groups["health"].Success ? int.Parse(match.Groups["health"].Value) : null,
                [.. zones]
            );
        }

        public PlayerStateAsset ToState(Dictionary<string, CardAsset> cards)
        {
            var hero = cards.TryGetValue("It", out var it) && it.IsHero ? it : cards["Hero"];
            return new PlayerStateAsset
            {
                // A player without any cards would be dead, so a deck that the row does not name gets a default.
                hero = hero,
                health = Health ?? hero.health,
                deck = Zones.Exists(static named => named.Zone == "deck")
                    ? Definitions("deck")
                    : [cards["Moss"], cards["Moss"], cards["Moss"]],
                hand = Definitions("hand"),
                discardPile = Definitions("discard"),
                items = Definitions("items"),
                buffs =
                [
                    .. Names("buffs")
                        .Select(name => name.Split('@'))
                        .Select(name => new PlayerStateAsset.BuffDef(cards[name[0]], name.Length > 1 ? int.Parse(name[1]) : 0)),
                ],
            };

            string[] Names(string zone) => Zones.Find(named => named.Zone == zone).Cards ?? [];

            List<CardAsset> Definitions(string zone) => [.. Names(zone).Select(name => cards[name])];
        }

        /// <summary>
        /// Describes a player's state in the row's notation, with only the parts that this side names.
        /// </summary>
        public string Of(PlayerState state) =>
            (
                this with
                {
                    Health = Health is null ? null : state.health,
                    Zones = [.. Zones.Select(named => (named.Zone, Show(state, named.Zone)))],
                }
            ).ToString();

        public override string ToString() =>
            $"{(Player == 0 ? "me" : "foe")}{(Health is null ? "" : $" {Health}")}{string.Concat(Zones.Select(static named => $" {named.Zone}[{string.Join(' ', named.Cards)}]"))}";

        private static string[] Show(PlayerState state, string zone) =>
            zone switch
            {
                "hand" => Names(state.m_Hand),
                "deck" => Names(state.m_Deck),
                "discard" => Names(state.m_DiscardPile),
                "items" => Names(state.m_Items),
                "buffs" => [.. state.m_BuffsInPlay.Select(static buff => buff.Rotation == 0 ? buff.Name : $"{buff.Name}@{buff.Rotation}")],
                _ => throw new ArgumentException($"There is no zone '{zone}'"),
            };

        private static string[] Names(CardList cards) => [.. cards.Select(static card => card.Name)];

        [GeneratedRegex(@"^(?<who>me|foe)(\s+(?<health>-?\d+))?(\s+(?<zone>\w+)\[(?<cards>[^\]]*)\])*$")]
        private static partial Regex Grammar();
    }
}
