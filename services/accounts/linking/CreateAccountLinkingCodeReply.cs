namespace Tarvel.Infrastructure;

public enum CreateAccountLinkingCodeReplyCode
{
    Success,
    FailedNotConnectedToServer,
    FailedUnknown,
    TimedOut,
    FailedNotConnectedToBackend,
}

public sealed class CreateAccountLinkingCodeReply(CreateAccountLinkingCodeReplyCode result, string? claimCode = null, int ttlSeconds = -1)
    : NetworkSerialisable
{
    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public CreateAccountLinkingCodeReply()
        : this(CreateAccountLinkingCodeReplyCode.FailedUnknown) { }

    public CreateAccountLinkingCodeReplyCode Result { get; private set; } = result;

    /// <summary>Null after a failure.</summary>
    public string? ClaimCode { get; private set; } = claimCode;

    /// <summary>For how long the code is valid. -1 after a failure.</summary>
    public int TtlSeconds { get; private set; } = ttlSeconds;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((int)Result);
        if (Result != CreateAccountLinkingCodeReplyCode.Success)
            return;
        writer.Write(ClaimCode);
        writer.Write(TtlSeconds);
    }

    public void Deserialise(NetworkReader reader)
    {
        Result = (CreateAccountLinkingCodeReplyCode)reader.ReadInt32();
        if (Result != CreateAccountLinkingCodeReplyCode.Success)
            return;
        ClaimCode = reader.ReadString();
        TtlSeconds = reader.ReadInt32();
    }
}
