/// <summary>A match between two AIs, told as text. Then the program ends.</summary>
internal sealed class ConsoleMatch : Component
{
    protected override void OnStarted() => Run(Play());

    private IEnumerator<Wait?> Play()
    {
        var hasWinner = false;
        try
        {
            var board = NewBoard();
            yield return Run(board.Play());
            if (board.Results?.First() is not { } winner)
                yield break;
            Console.WriteLine(
                $"{board.players[winner.PlayerID]} wins after {board.players.Sum(static player => player.state.TurnsPlayed)} turns"
            );
            hasWinner = true;
        }
        finally
        {
            if (hasWinner || World.Application.IsQuitting)
                World.Application.Quit();
            else
                World.Application.Fail("The match ended without a winner.");
        }
    }

    private static Board NewBoard()
    {
        var board = new Board { Random = new RandomEntry() };
        board.EventLog.Writer = static (level, line) =>
        {
            if (level != EventLog.VerboseLevel.AITest)
                Console.WriteLine(line);
        };
        foreach (var name in (string[])["Mountain", "Storm"])
        {
            if (!CardsAsset.Instance.TryGetValue(name, out var deck))
                throw new InvalidDataException($"There is no deck {name}");
            board.Controllers.Add(new AISeat(deck, deck.FrontFacingName));
        }
        return board;
    }
}
