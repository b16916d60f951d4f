CardsAsset? cards = null;
if (args is [var folder, "soak", ..] && Directory.Exists(folder))
{
    cards = CardFiles.Load(folder);
    args = args[1..];
}

switch (args)
{
    case ["soak", .. var numbers] when numbers.Length <= 2 && numbers.All(static number => int.TryParse(number, out _)):
        return Soak(cards, int.Parse(numbers.ElementAtOrDefault(0) ?? "200"), int.Parse(numbers.ElementAtOrDefault(1) ?? "0"));
    case ["play", .. var numbers] when numbers.Length <= 2 && numbers.All(static number => int.TryParse(number, out _)):
        return PointerSoak.Run(int.Parse(numbers.ElementAtOrDefault(0) ?? "100"), int.Parse(numbers.ElementAtOrDefault(1) ?? "0"));
    case ["pictures", .. var words]:
        return BoardPictures.Take(words.FirstOrDefault() ?? "");
    default:
        Console.Error.WriteLine("usage: tools/board [FOLDER] soak [MATCHES [FIRST]] | play [MATCHES [FIRST]] | pictures [WORD]");
        return 2;
}

static int Soak(CardsAsset? cards, int matches, int first)
{
    const int reportEvery = 20;
    using var soak = new BoardSoak(cards);
    var failed = 0;
    for (var i = 1; i <= matches; i++)
    {
        var number = first + i - 1;
        var errors = soak.Play(number);
        foreach (var fault in errors.Take(3))
            Console.WriteLine($"match {number}: {fault}");
        failed += errors.Count > 0 ? 1 : 0;
        if (i % reportEvery == 0 || i == matches)
            Console.WriteLine(
                $"{i} matches, {soak.Refreshes} refreshes checked, {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB"
            );
    }

    Console.WriteLine($"corrected_counts: {soak.CorrectedCounts}");
    Console.WriteLine($"failed_matches: {failed}");
    return failed == 0 ? 0 : 1;
}
