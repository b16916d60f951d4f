using System.Collections.Concurrent;
using System.Text;
using GrayLog;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Posts the client's log messages to <see cref="ClientSystemConfig.clientErrorReportURL"/>, each at most once a minute.</summary>
public sealed class ClientErrorReporter : MonoSingleton<ClientErrorReporter>
{
    /// <summary>In milliseconds.</summary>
    public const long SEND_INTERVAL = 60000;

    private static readonly Logger logger = Logging.GetLogger(typeof(ClientErrorReporter));

    private readonly ConcurrentQueue<JObject> pendingLogs = new();

    /// <summary>When each kind of report was last accepted, in <see cref="Clock.RealTime"/>.</summary>
    private readonly Dictionary<int, double> clientErrorDeduplication = [];
    private World world = null!;
    private string? deviceId;

    /// <summary>Raised on the main thread with each report before it is posted, so that handlers can add fields.</summary>
    public event Action<JObject>? OnExtraInfoNeeded;

    /// <summary>The least severe type that is taken from the engine log. Exceptions always are.</summary>
    public LogType FilterLogType { get; set; } = LogType.Exception;

    /// <summary>Queues a report. Any thread may call this.</summary>
    public void HandleLog(string logString, string stackTrace, LogType type)
    {
        if (type.ToSyslogLevel() is not { } level)
            return;
        var device = world.Application.Device;
        var report = new JObject
        {
            ["level"] = (int)level,
            ["short_message"] = logString,
            ["full_message"] = stackTrace,
            ["_os"] = device.OperatingSystem,
            ["_gpu"] = device.Graphics,
            ["_gpu_memory"] = device.GraphicsMemory,
            ["_system_memory"] = device.Memory,
            ["_device_model"] = device.Model,
            ["_gpu_driver_version"] = device.GraphicsVersion,
            ["_device_id"] = deviceId,
        };

        var hash = report.ToString(Formatting.None).GetHashCode(StringComparison.Ordinal);
        var now = world.Clock.RealTime;
        lock (clientErrorDeduplication)
        {
            if (clientErrorDeduplication.TryGetValue(hash, out var lastAccepted) && now < lastAccepted + SEND_INTERVAL / 1000.0)
                return;
            clientErrorDeduplication[hash] = now;
        }
        report["_client_timestamp"] = world.Clock.UtcNow.ToUnixTimeMilliseconds() / 1000.0;
        pendingLogs.Enqueue(report);
    }

    /// <summary>Like <see cref="HandleLog"/>, for the messages that pass <see cref="FilterLogType"/>.</summary>
    public void ApplicationWideHandleLog(string logString, string stackTrace, LogType type)
    {
        if (Log.Passes(type, FilterLogType))
            HandleLog(logString, stackTrace, type);
    }

    protected override void OnEnabled()
    {
        world = World;
        deviceId = DeviceId.GetDeviceId(1);
        world.Log.Written += HandleWorldLog;
    }

    protected override void OnDisabled() => world.Log.Written -= HandleWorldLog;

    protected override void OnUpdate()
    {
        for (var left = pendingLogs.Count; left > 0 && pendingLogs.TryDequeue(out var report); left--)
        {
            logger.Raise(OnExtraInfoNeeded, report);
            SubmitErrorReport(report);
        }
    }

    private void HandleWorldLog(LogType type, string text, object? source)
    {
        var (message, stackTrace) = EngineLogExt.SplitStackTrace(type, text);
        ApplicationWideHandleLog(message, stackTrace, type);
    }

    private void SubmitErrorReport(JObject report)
    {
        if (ClientSystemConfig.Instance.clientErrorReportURL is not { Length: > 0 } url)
            return;
        var body = new ByteArrayContent(Encoding.UTF8.GetBytes(report.ToString(Formatting.None)));
        body.Headers.ContentType = new("application/json");

        // Nobody reads the responses, and a stranger's server could provoke many reports.
        World.Web.Post(url, body, maxBytes: 0);
    }
}
