using System.Globalization;

using var world = new World();
using var current = world.Enter();
world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);

return args switch
{
    ["check", .. var folder] => Check(folder.FirstOrDefault(CardFiles.Folder)),
    ["words"] => Words(),
    ["report", .. var rest] when rest.Length <= 2 && int.TryParse(rest.FirstOrDefault("1000"), CultureInfo.InvariantCulture, out var count) => Report(count, rest.ElementAtOrDefault(1) ?? CardFiles.Folder),
    ["match", var seed, .. var decks] when int.TryParse(seed, CultureInfo.InvariantCulture, out var number) && decks.Length is 0 or 2 => Match(number, decks),
    _ => Usage(),
};

static int Check(string folder)
{
    var cards = CardFiles.Read(folder, out var problems);
    foreach (var problem in problems) Console.WriteLine(problem);
    Console.WriteLine($"{cards.AllCards.Count} cards, {cards.Count} decks, {problems.Count} problems");
    return problems.Count == 0 ? 0 : 1;
}

static int Words()
{
    Console.WriteLine(CardWords.Describe());
    return 0;
}

static int Match(int seed, string[] names)
{
    var cards = CardsAsset.Instance;
    var decks = (names.Length > 0 ? names : ["Mountain", "Storm"]).Select(name => cards.TryGetValue(name, out var deck) ? deck : null).ToArray();
    if (decks is not [{ } first, { } second])
    {
        Console.Error.WriteLine($"The decks are {string.Join(", ", cards.Select(static deck => deck.Id))}");
        return 2;
    }
    var dice = new RandomEntry(seed);
    var board = new Board { Dice = dice };
    board.EventLog.Writer = static (_, line) => Console.WriteLine(line);
    board.Controllers.AddRange([new RandomSeat(first, dice, first.FrontFacingName), new RandomSeat(second, dice, second.FrontFacingName)]);
    var winner = board.PlayToEnd().First();
    Console.WriteLine($"{board.players[winner.PlayerID]} wins after {board.players.Sum(static player => player.state.TurnsPlayed)} turns");
    return 0;
}

static int Report(int matches, string folder)
{
    var report = MatchReport.Of(CardFiles.Load(folder), matches);
    Console.WriteLine(report);
    return report.IsClean ? 0 : 1;
}

static int Usage()
{
    Console.Error.WriteLine("""
        usage: tools/cards check [FOLDER]            reads the card set and lists every mistake in it
               tools/cards words                     lists every effect, trigger and condition with its arguments
               tools/cards report [MATCHES] [FOLDER] plays matches between dice, counts what was used and lists what went wrong
               tools/cards match SEED [DECK DECK]    plays a match between two dice and tells what happens
        """);
    return 2;
}
