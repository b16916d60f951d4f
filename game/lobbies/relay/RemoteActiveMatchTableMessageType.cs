/// <summary>The first byte of a <see cref="MatchTableReply"/>.</summary>
public enum RemoteActiveMatchTableMessageType : byte
{
    JoinMatchReply = 0,
    LeftMatchNotification = 1,
    MatchCancelledNotification = 2,
}
