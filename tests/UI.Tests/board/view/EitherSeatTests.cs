using CardData;

/// <summary>Half of all online players sit at the second seat. Their board must look as it does from the first one.</summary>
public class EitherSeatTests
{
    [Fact]
    public void TheBoardLooksTheSameFromEitherSeat()
    {
        var fromFirst = Play(owner: 0);
        var fromSecond = Play(owner: 1);

        foreach (var (first, second) in fromFirst.Zip(fromSecond))
            first.Objects.Except(second.Objects).Concat(second.Objects.Except(first.Objects)).ShouldBeEmpty(first.Moment);
    }

    /// <summary>Makes the same moves on the board, seen by the player at one seat, and describes every visible object after each.</summary>
    private static List<(string Moment, List<string> Objects)> Play(int owner)
    {
        using var board = new TestBoard(owner: owner);
        var opponent = 1 - owner;
        var view = board.View;
        var mine = board.Sides[owner];
        var theirs = board.Sides[opponent];
        var attacker = theirs.buffs[0];
        var attack = TestBoard.AnyCard(static card => card.IsAttack);
        var buff = TestBoard.AnyCard(static card => card.IsBuff);

        (string Name, Action Make)[] moves =
        [
            ("my turn", () => view.SwitchPlayer(owner, static () => { })),
            ("my actions", () => view.SetRemainingActions(1, 1, 2, playability: null)),
            ("their turn", () => view.SwitchPlayer(opponent, static () => { })),
            ("my health", () => view.SetHealth(owner, 11)),
            ("their health", () => view.SetHealth(opponent, 22)),
            ("refresh", () => view.Refresh(opponent, theirs, response: null)),
            ("emote", () => view.TriggerEmote(opponent, 5, 0)),
            ("rotate", () => view.RotateCard(opponent, attacker.ID, 1, 0.2f)),
            ("limbo", () => view.LimboBuff(opponent, theirs.buffs[1].ID, true)),
            ("activate", () => view.ActivateBuff(owner, mine.buffs[1].ID, true)),
            ("add", () => view.AddBuff(opponent, 77, buff)),
            ("added", () => view.PostAddBuff(opponent, 77)),
            ("discard", () => view.Discard(opponent, 78, attack, true)),
            ("attack", () => view.BeginAttack(opponent, attacker.ID, attacker.AssetID, 3)),
            ("damage", () => view.UpdateHealth(owner, opponent, attacker.ID, attacker.AssetID, -3)),
            ("end of attack", view.EndAttack),
            ("heal", () => view.UpdateHealth(opponent, opponent, attacker.ID, attacker.AssetID, 2)),
            ("draw", () => view.DrawCard(opponent, 79, attack, PlayableStatus.CannotPlay, false, true, 1, static () => { })),
            ("store", () => StoreCard(view, owner, mine)),
            ("death", () => view.DoDeath(opponent)),
        ];
        var moments = new List<(string, List<string>)>();
        foreach (var (name, make) in moves)
        {
            make();
            foreach (var seconds in (double[])[0.15, 1])
            {
                board.Wait(seconds);
                moments.Add(($"{seconds} s after \"{name}\"", Describe(board.Root)));
            }
        }
        return moments;
    }

    private static void StoreCard(UIGameBoard view, int player, PlayerStateProvider side)
    {
        var card = side.hand[0];
        view.MoveToCardStore(
            player,
            card.ID,
            card.AssetID,
            UICardLocation.Hand,
            0,
            UICardLocation.Bufflane,
            side.buffs[0].ID,
            static () => { }
        );
    }

    private static List<string> Describe(SceneObject root) =>
        [
            .. root.SelfAndDescendants(true)
                .Where(static o => o.IsActiveInScene)
                .Select(static o =>
                {
                    var place = o.Rect is { } rect ? $"{rect.Center.X:F0},{rect.Center.Y:F0}" : "";
                    return $"{o.Parent?.Name}/{o.Name} at {place} {o.Get<Label>()?.Text} {o.Get<Image>()?.Sprite?.Name} {o.Get<Graphic>()?.Color}";
                }),
        ];
}
