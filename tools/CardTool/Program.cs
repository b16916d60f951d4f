return args switch
{
    ["check", .. var folder] => Check(folder.FirstOrDefault(CardFiles.Folder)),
    ["words"] => Words(),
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

static int Usage()
{
    Console.Error.WriteLine("""
        usage: tools/cards check [FOLDER]   reads the card set and lists every mistake in it
               tools/cards words            lists every effect, trigger and condition with its arguments
        """);
    return 2;
}
