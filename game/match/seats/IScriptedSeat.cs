/// <summary>
/// A seat that needs neither the main thread nor any time: it replies before a question returns. A match among such
/// seats runs from deal to end inside one call.
/// </summary>
public interface IScriptedSeat : IController
{
    /// <summary>The next action, and the card that it concerns.</summary>
    (Player.ActionType Action, int Card) Act(Player player);
}
