namespace Tarvel.Infrastructure;

public enum ConsumeAccountLinkingCodeReplyCode
{
    Success,
    FailedNotConnectedToServer,
    FailedUnknown,
    TimedOut,

    /// <summary>There is no such code, or it has expired.</summary>
    FailedNotFound,
    FailedNotConnectedToBackend,
    FailedCannotLinkToSameAccount,
}

public sealed class ConsumeAccountLinkingCodeReply(ConsumeAccountLinkingCodeReplyCode result) : NetworkSerialisable
{
    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public ConsumeAccountLinkingCodeReply()
        : this(ConsumeAccountLinkingCodeReplyCode.FailedUnknown) { }

    public ConsumeAccountLinkingCodeReplyCode Result { get; private set; } = result;

    public void Serialise(NetworkWriter writer) => writer.Write((int)Result);

    public void Deserialise(NetworkReader reader) => Result = (ConsumeAccountLinkingCodeReplyCode)reader.ReadInt32();
}
