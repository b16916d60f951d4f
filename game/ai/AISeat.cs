/// <summary>An AI seat that answers at once, without human-like pauses, for simulations.</summary>
public class AISeat : ScriptedSeat
{
    public AISeat(IDeck deck, string name = "AI")
        : base(deck, name) => Rules = new AIRules();

    /// <summary>Its own way to weigh things, where those of a match differ.</summary>
    public AIProfile? Profile { get; init; }

    public override (Player.ActionType Action, int Card) Act(Player player)
    {
        if (Profile is not null)
            player.board.m_AIProfile = Profile;
        var chosen = ActionChoice.Of(player);
        return (chosen.m_Action, chosen.m_Card?.ID ?? 0);
    }
}
