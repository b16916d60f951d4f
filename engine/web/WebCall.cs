using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Text;

namespace Engine;

/// <summary>
/// A running HTTP request. It completes on the main thread, early in a frame, and a routine can wait for it. No response is a
/// network error; a status of 400 or above is an HTTP error.
/// </summary>
[SuppressMessage("Design", "CA1001", Justification = "A token source without a timer holds no resource.")]
public sealed class WebCall : PolledWait
{
    private readonly CancellationTokenSource aborted = new();
    private volatile float progress;
    private Action<WebCall>? completed;

    internal WebCall(string url) => Url = url;

    public string Url { get; }

    public override bool IsDone => HasEnded;

    /// <summary>The fraction of the response that has arrived, from 0 to 1. It stays 0 while the length is unknown.</summary>
    public float Progress => progress;

    /// <summary>The HTTP status, or 0 if no response came.</summary>
    public HttpStatusCode Status { get; private set; }

    public bool HasNetworkError { get; private set; }

    public bool HasHttpError => (int)Status >= 400;

    public bool HasSucceeded => HasEnded && !HasNetworkError && !HasHttpError;

    /// <summary>The error message. Empty after a success.</summary>
    public string Error { get; private set; } = "";

    public byte[] Bytes { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Raised on the main thread when the request has ended. A handler added later is called at once.</summary>
    public event Action<WebCall> Completed
    {
        add
        {
            if (HasEnded)
                value(this);
            else
                completed += value;
        }
        remove => completed -= value;
    }

    internal CancellationToken Aborted => aborted.Token;

    private bool HasEnded { get; set; }

    /// <summary>Cancels the request. It then ends with a network error.</summary>
    public void Abort() => aborted.Cancel();

    internal void Advance(float part) => progress = part;

    internal void Complete(in WebAnswer answer)
    {
        Status = answer.Status;
        Bytes = answer.Bytes;
        Error = answer.Error;
        HasNetworkError = answer.Status == 0 && answer.Error.Length > 0;
        if (!HasNetworkError)
            progress = 1;
        HasEnded = true;
        completed?.Invoke(this);
    }
}

internal readonly record struct WebAnswer(HttpStatusCode Status, byte[] Bytes, string Error = "");
