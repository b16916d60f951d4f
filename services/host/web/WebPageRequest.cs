using System.Net;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One HTTP request and its response. The response is sent when the handler returns, unless it calls <see cref="Defer"/>.</summary>
public sealed class WebPageRequest(string method, string path)
{
    private readonly TaskCompletionSource answered = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public string Method => method;

    public string Path => path;

    public IReadOnlyDictionary<string, string> Query { get; init; } = new Dictionary<string, string>();

    public string Body { get; init; } = "";

    public HttpStatusCode StatusCode { get; set; } = HttpStatusCode.OK;

    public string ContentType { get; set; } = "text/plain";

    /// <summary>The body of the response.</summary>
    public byte[] Content { get; set; } = [];

    internal bool IsDeferred { get; private set; }

    internal Task Answered => answered.Task;

    /// <summary>Appends text to the response.</summary>
    public void Write(string text) => Content = [.. Content, .. Encoding.UTF8.GetBytes(text)];

    public void WriteJson(JToken json)
    {
        ContentType = "application/json";
        Write(json.ToString());
    }

    /// <summary>Holds the response back until <see cref="Complete"/> is called.</summary>
    public void Defer() => IsDeferred = true;

    public void Complete() => answered.TrySetResult();
}
