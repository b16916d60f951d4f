using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

public class ClientErrorReporterTests : HostTest
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ClientErrorReporterTests));

    private readonly ConcurrentQueue<JObject> reports = new();

    [Fact]
    public void ARepeatedErrorIsPostedOnceAMinute()
    {
        var client = StartClient(reportsErrors: true);
        var prepared = 0;
        client.Do(() => ClientErrorReporter.Instance.OnExtraInfoNeeded += report => report["_number"] = ++prepared);
        foreach (var seconds in (int[])[30, 31, 1])
        {
            client.World.Log.Write(LogType.Exception, "Broken\n   at Somewhere");
            client.World.Log.Write(LogType.Warning, "Not from a named logger");
            Cluster.Step(seconds: seconds);
        }
        client.Do(() => logger.LogError("Named"));
        Cluster.Step();

        prepared.ShouldBe(3);
        client.World.StepUntil(() => reports.Count == 3);
        reports.Select(static report => (string?)report["_device_id"]).Distinct().ShouldBe([client.CreateLoginMessage().DeviceId]);
        reports
            .OrderBy(report => (int)report["_number"]!)
            .Select(report => $"{report["level"]} {report["short_message"]}")
            .ShouldBe(["3 Broken", "3 Broken", "3 Named"]);
    }

    [Fact]
    public void ByDefaultNothingIsReported() =>
        StartClient(reportsErrors: null).Get(() => ClientErrorReporter.IsInstantiated).ShouldBeFalse();

    private TestGameClient StartClient(bool? reportsErrors) =>
        Cluster.StartClient(
            Cluster.StartServer(),
            world =>
            {
                var config = ClientSystemConfig.Instance;
                config.reportClientErrors = reportsErrors ?? config.reportClientErrors;
                config.clientErrorReportURL = "http://reports.invalid/";
                world.Web.Handler = new Collector(reports);
            }
        );

    private sealed class Collector(ConcurrentQueue<JObject> reports) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            reports.Enqueue(JObject.Parse(await request.Content!.ReadAsStringAsync(cancellationToken)));
            return new HttpResponseMessage();
        }
    }
}
