/// <summary>The first byte of a <see cref="MatchTableRequest"/>.</summary>
public enum ActiveMatchTableMessageType : byte
{
    JoinMatchRequest = 0,
    LeaveMatchRequest = 1,
}
