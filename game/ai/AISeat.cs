/// <summary>An AI seat that answers at once, without human-like pauses, for simulations.</summary>
public class AISeat : ScriptedSeat
{
    public AISeat(IDeck deck)
        : base(deck, "AI") => Rules = new AIRules();

    /// <summary>The profile of this seat. Null uses the match's profile.</summary>
    public AIProfile? Profile { get; init; }

    public override (Player.ActionType Action, int Card) Act(Player player)
    {
        if (Profile is not null)
            player.board.m_AIProfile = Profile;
        var chosen = ActionChoice.Of(player);
        return (chosen.m_Action, chosen.m_Card?.ID ?? 0);
    }
}
