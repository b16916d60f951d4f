using System.Collections;
using System.Reflection;
using System.Text;

public class BackupTests
{
    /// <summary>
    /// Members that a trial does not restore: the AI's notes, and state that is recomputed before every use.
    /// </summary>
    private static readonly HashSet<string> Kept =
    [
        "DamageIncreases",
        "HealIncreases",
        "DamageReductions",
        "HealReductions",
        "DamageCapped",
        "DamageImmunised",
        "IsPlayable",
        "ReturnScore",
        "PlayWeightCap",
        "PreviousAIValue",
        "OverrideClunkyCornerRotation",
        "AIRotationChoice",
        "AIRotationSteps",
        "m_AICorvaneUsedAbility",
        "ComboCostWildcards",
        "m_ComboCostReductions",
        "m_ComboCostIncrease",
        "m_OrderAccess",
        "tempTurnInfo",
        "inPlayIndex",
        "indexVersion",
        "costToTry",
        "Version",
        "<Version>k__BackingField",
    ];

    [Fact]
    public void ARestoreBringsBackAWholeTurn()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var cards = CardsAsset.Instance;
        for (var seed = 0; seed < 20; seed++)
        {
            var random = new RandomEntry(seed);
            var board = new Board { Random = random };
            var turn = 0;
            board.Controllers.AddRange([
                new RandomSeat(cards[seed % cards.Count], random),
                new Watcher(
                    cards[(seed + 3) % cards.Count],
                    () =>
                    {
                        if (turn++ % 5 != 2)
                            return;
                        board.BackupPlayerStatesAndCards(0);
                        var before = Dump(board);
                        foreach (var player in board.players)
                            player.PlayTurn();
                        Dump(board).ShouldNotBe(before);
                        board.RestorePlayerStatesAndCards(0);
                        Dump(board).ShouldBe(before);
                    }
                ),
            ]);
            board.PlayToEnd();
        }
    }

    /// <summary>
    /// Returns every field of both sides as text. It uses reflection, so that a new field cannot be forgotten.
    /// </summary>
    internal static string Dump(Board board)
    {
        var text = new StringBuilder();
        foreach (var player in board.players)
        {
            Write(text, player.state);
            foreach (var card in player.state.cardLookup)
                Write(text.Append($"\n{card.ID} {card}: "), card);
        }
        return text.ToString();
    }

    private static void Write(StringBuilder text, object owner)
    {
        foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            var name = field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
            if (!Kept.Contains(name))
                text.Append($"{name}={Show(field.GetValue(owner))} ");
        }
    }

    private static string Show(object? value)
    {
        switch (value)
        {
            case null or CardList { Count: 0 }:
                return "-";
            case CardInPlay card:
                return $"{card.ID}{card}";
            case Player player:
                return $"P{player.ID}";
            case string or CardAsset:
                return value.ToString()!;
            case PlayerTurnInfo:
                var text = new StringBuilder();
                Write(text, value);
                return text.ToString();
            case IEnumerable many:
                return $"[{string.Join(' ', many.Cast<object?>().Select(Show))}]";
            default:
                return value.ToString()!;
        }
    }

    private sealed class Watcher(IDeck deck, Action onTurn) : ScriptedSeat(deck, "Watcher")
    {
        private bool isTrying;

        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            if (!isTrying)
            {
                isTrying = true;
                onTurn();
                isTrying = false;
            }
            var playable = player.state.m_Hand.FirstOrDefault(static card => card.IsPlayable);
            return playable is null ? (Player.ActionType.Draw, 0) : (Player.ActionType.Play, playable.ID);
        }
    }
}
