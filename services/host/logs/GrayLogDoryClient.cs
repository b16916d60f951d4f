namespace GrayLog;

/// <summary>Sends GELF messages through a <see cref="DoryConnection"/> that it does not own.</summary>
public sealed class GrayLogDoryClient(string clientIdentifier, DoryConnection doryConnection) : GrayLogClient(clientIdentifier)
{
    public override void Dispose() { }

    protected override void InternallySendMessage(byte[] messageBody) => doryConnection.SendMessage("graylog", messageBody);
}
