/// <summary>Carries a client's HTTP requests to the cluster's backend without a socket.</summary>
internal sealed class LoadBalancerRoute(TestGameClient client) : HttpMessageHandler
{
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage message, CancellationToken cancellationToken)
    {
        if (client.Cluster.Backend is not { IsRunning: true } backend)
            throw new HttpRequestException("Connection refused");

        using var body = new StreamReader(message.Content!.ReadAsStream(cancellationToken));
        var request = new WebPageRequest(message.Method.Method, message.RequestUri!.AbsolutePath) { Body = body.ReadToEnd() };
        var serving = backend.Backend.WebServer.ServeAsync(request);

        // The client stands still meanwhile, so that a busy machine cannot make its request time out.
        client.IsFrozen = true;
        while (!serving.Wait(TimeSpan.FromMilliseconds(1), cancellationToken))
            client.Cluster.Step();
        client.IsFrozen = false;
        return Task.FromResult(new HttpResponseMessage(request.StatusCode) { Content = new ByteArrayContent(request.Content) });
    }
}
