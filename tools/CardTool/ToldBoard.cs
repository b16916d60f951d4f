using Events;

/// <summary>
/// A board as its players see it. Hands and lanes follow the events alone, as on a real one: a move that is not told
/// leaves a ghost there until the match ends.
/// </summary>
public sealed class ToldBoard(IReadOnlyList<Player> players)
{
    private readonly List<int>[] hands = [.. players.Select(static player => Numbers(player.state.m_Hand))], lanes = [.. players.Select(static player => Numbers(player.state.m_BuffsInPlay))];

    public void Show(SyncableEvent it)
    {
        var (hand, lane) = (hands[it.Player], lanes[it.Player]);
        switch (it.Type)
        {
            case EventType.Draw or EventType.AddToHand:
                Enter(hand);
                break;
            case EventType.RemoveFromHand:
                hand.Remove(it.CardID);
                break;
            case EventType.AddBuff:
                Enter(lane);
                break;
            case EventType.Played or EventType.UsedAbility:
                Arrive(it.Value);
                break;
            case EventType.Discard:
                Leave(it.Value);
                break;
            case EventType.MoveCard:
                Leave(it.Value & 0xFFFF);
                if (it.Value >> 16 == (int)UICardLocation.Hand) Enter(hand);
                break;
            case EventType.MoveFromCardStore when it.SmallValue == (int)UICardLocation.Hand:
                Enter(hand);
                break;
            case EventType.MoveToCardStore when (it.Value & 0xFF) == it.CardID:
                Leave(it.Value >> 16 & 0xFF);
                break;
            case EventType.SwapBuffs when lane.IndexOf(it.CardID) is var one and >= 0 && lane.IndexOf(it.SmallValue) is var other and >= 0:
                (lane[one], lane[other]) = (lane[other], lane[one]);
                break;
            case EventType.ExchangeBuff when lane.IndexOf(it.CardID) is var place and >= 0:
                lane[place] = it.SmallValue;
                break;
        }

        void Enter(List<int> zone)
        {
            if (!zone.Contains(it.CardID)) zone.Add(it.CardID);
        }

        void Arrive(int location)
        {
            if (location == (int)UICardLocation.Hand) Enter(hand);
            else if (location == (int)UICardLocation.Bufflane) Enter(lane);
        }

        void Leave(int location)
        {
            if (location == (int)UICardLocation.Bufflane) lane.Remove(it.CardID);
        }
    }

    /// <summary>Where a player would see something else than there is.</summary>
    public string? Mistake() =>
        players.Select(player => Compare(player, "hand", hands[player.ID].Order(), Numbers(player.state.m_Hand).Order()) ?? Compare(player, "lane", lanes[player.ID], Numbers(player.state.m_BuffsInPlay)))
            .FirstOrDefault(static mistake => mistake is not null);

    private static string? Compare(Player player, string zone, IEnumerable<int> seen, IEnumerable<int> real) =>
        seen.SequenceEqual(real) ? null : $"The {zone} of seat {player.ID} shows {Names(player, seen)} in place of {Names(player, real)}";

    private static string Names(Player player, IEnumerable<int> cards) => $"[{string.Join(", ", cards.Select(card => player.state.Find(card)))}]";

    private static List<int> Numbers(CardList zone) => [.. zone.Select(static card => card.ID)];
}
