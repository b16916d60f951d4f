/// <summary>What a match asks of the place where it runs, when players leave it and come back.</summary>
public interface IBoardHost
{
    /// <summary>Puts another seat in the place of one whose player has left, and returns it.</summary>
    IController Disconnect(IController disconnect);

    /// <summary>Gives at most one rejoining player their seat back.</summary>
    void UpdateReconnections(Action reply);

    /// <summary>Ends the match for those who were on their way back.</summary>
    IEnumerator<Wait?> CancelReconnections();
}
