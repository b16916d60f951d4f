using System.Net;

/// <summary>Serves a folder as a web server would, until it is told to fail.</summary>
public sealed class ContentServer(string root) : HttpMessageHandler
{
    public List<string> Asked { get; } = [];

    public bool IsGone { get; set; }

    /// <summary>Sends half of each file, and the rest when this is set.</summary>
    public TaskCompletionSource? Stall { get; set; }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        Asked.Add(request.RequestUri!.PathAndQuery);
        if (IsGone)
            return Task.FromException<HttpResponseMessage>(new HttpRequestException("gone"));
        var file = Path.Combine(root, request.RequestUri.AbsolutePath.TrimStart('/'));
        if (!File.Exists(file))
            return Task.FromResult(new HttpResponseMessage(HttpStatusCode.NotFound));
        var content = File.ReadAllBytes(file);
        var body = new StreamContent(new StallingStream(content, Stall?.Task ?? Task.CompletedTask));
        body.Headers.ContentLength = content.Length;
        return Task.FromResult(new HttpResponseMessage { Content = body });
    }

    private sealed class StallingStream(byte[] content, Task rest) : MemoryStream(content)
    {
        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken stop = default)
        {
            if (Position == 0)
                return Read(buffer.Span[..Math.Min(buffer.Length, (int)Length / 2)]);
            await rest.WaitAsync(stop);
            return Read(buffer.Span);
        }
    }
}
