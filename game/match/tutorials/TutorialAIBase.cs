/// <summary>Plays the opponent of a tutorial match from a fixed table, without looking at the board.</summary>
/// <param name="turns">One entry for each action request: the id of the card to play, or <see cref="Draw"/>.</param>
public abstract class TutorialAIBase(int[] turns) : Component
{
    /// <summary>The table entry that ends the turn.</summary>
    protected const int Draw = 0;

    private int stage;

    /// <summary>Answers at once with the next entry. When the table is used up, the opponent only draws.</summary>
    public void GetAction(Action<Player.ActionType, int> reply)
    {
        var card = stage < turns.Length ? turns[stage++] : Draw;
        reply(card == Draw ? Player.ActionType.Draw : Player.ActionType.Play, card);
    }
}
