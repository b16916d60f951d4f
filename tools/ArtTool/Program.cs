using Art;

// Run from the project's own folder, as tools/art does.
var words = args.Skip(1).ToArray();
switch (args.FirstOrDefault())
{
    case "pieces": Studio.PaintPieces(words); break;
    case "cards": Studio.PaintCards(words, "content/pictures/cards", 2); break;
    case "sketch" when words.Length > 0: Studio.PaintCards(words[1..], words[0], float.Parse(Environment.GetEnvironmentVariable("SK") ?? "0.8")); break;
    case "pieces-sheet" when words.Length > 0: Studio.ShowPieces(words[0], words[1..]); break;
    case "icons" when words.Length == 1: IconShelf.Fill(words[0]); break;
    case "sheet" when words.Length > 2 && int.TryParse(words[1], out var width): Sheet.OfFiles(words[0], width, words[2..]); break;
    default:
        Console.WriteLine("""
            tools/art cards [ID...]     paints the art of cards, by itself all
            tools/art sketch FOLDER [ID...]  the same, small and quick, into a folder
            tools/art pieces [WORD...]  paints the pieces of the interface whose names hold a word, by itself all
            tools/art pieces-sheet OUT [WORD...]  shows them together
            tools/art icons FILE        takes the icons in use from the package's icons.json
            tools/art sheet OUT WIDTH FILE...  lays pictures side by side, each so wide
            """);
        return 1;
}
return 0;
