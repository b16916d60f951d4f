/// <summary>What a match needs from its host when players leave and rejoin.</summary>
public interface IBoardHost
{
    /// <summary>Replaces the seat of a player who has left, and returns the new seat.</summary>
    IController Disconnect(IController disconnect);

    /// <summary>Gives at most one rejoining player their seat back.</summary>
    void UpdateReconnections(Action reply);

    /// <summary>Ends the match for players who were still rejoining.</summary>
    IEnumerator<Wait?> CancelReconnections();
}
