/// <content>Finding the match that the player was in when they last lost their connection.</content>
public sealed partial class OnlineUserClient
{
    /// <summary>
    /// Asks for the match that the player left without a result. Answers null if there is none. If the view is not joinable,
    /// <see cref="ActiveMatchPlayerClient.ForfeitMatch"/> collects the result.
    /// </summary>
    public void FindExistingMatch(Action<FormingLobbyView?> onComplete) =>
        NetworkRPCWithReply<FormingLobbyView?>("FindExistingMatch").HandleReply(onComplete, () => onComplete(null));
}
