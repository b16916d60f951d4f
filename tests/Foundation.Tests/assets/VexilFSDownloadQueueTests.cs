using System.Net;

public class VexilFSDownloadQueueTests : WorldTest
{
    private readonly List<string> ended = [];
    private readonly VexilFSDownloadQueue queue = new(new(VexilFSMode.REMOTE, "http://content/", "", "", "", "", "", "", ""));

    private sealed record Wanted(string Path, int Priority, List<string> Ended) : VexilFSDownloadable
    {
        public void OnDownloadComplete(bool success, byte[]? data) => Ended.Add($"{Path} {success}");

        public string GetDownloadPath() => Path;

        public int GetDownloadPriority() => Priority;
    }

    private sealed class Answers(Func<string, HttpStatusCode> answer) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            Task.FromResult(new HttpResponseMessage(answer(request.RequestUri!.AbsolutePath.Trim('/'))));
    }

    private void Want(string path, int priority = 0) => queue.QueueForDownload(new Wanted(path, priority, ended));

    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            World.Step(0.02);
    }

    [Fact]
    public void TheHighestPriorityGoesFirstAndTiesGoToTheLatest()
    {
        World.Web.Handler = new Answers(path => path == "missing" ? HttpStatusCode.NotFound : HttpStatusCode.OK);
        Want("missing");
        Want("A", 5);
        Want("B", 101);
        Want("C", 5);
        Want("C", 200);
        Step(5);
        ended.ShouldBe(["missing False", "B True", "C True", "A True"]);
    }

    [Fact]
    public void FiveRetriesInARowReportALostNetwork()
    {
        var attempts = 0;
        var isBack = false;
        World.Web.Handler = new Answers(_ => isBack ? HttpStatusCode.OK : throw new HttpRequestException($"{++attempts}"));
        Want("first");
        Step(6);
        (attempts, ended.Count).ShouldBe((6, 1));
        Want("second");
        Step(1);
        attempts.ShouldBe(7);

        isBack = true;
        Want("third");
        Step(1);
        isBack = false;
        Want("fourth");
        Step(6);
        attempts.ShouldBe(13);
        ended.ShouldBe(["first False", "second False", "third True", "fourth False"]);
    }

    [Fact]
    public void AResetForgetsTheRunningDownload()
    {
        World.Web.Handler = new Answers(_ => HttpStatusCode.OK);
        Want("before");
        queue.Reset();
        Want("after");
        Step(3);
        ended.ShouldBe(["after True"]);
    }
}
