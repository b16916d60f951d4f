namespace Tarvel.Infrastructure;

/// <summary>Why a WebSocket closed.</summary>
/// <param name="Error">What failed on this side, or null.</param>
public sealed record CloseEventArgs(int Code, string Reason, Exception? Error = null)
{
    public const int Normal = 1000;
    public const int GoingAway = 1001;

    /// <summary>The socket ended without a close frame. This code is never sent.</summary>
    public const int Abnormal = 1006;

    public const int TooBig = 1009;
}
