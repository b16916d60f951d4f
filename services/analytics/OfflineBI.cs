using System.Net.Http.Headers;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Posts analytics events from a client that has no game server. Without a configured address it sends nothing.</summary>
public sealed class OfflineBI : MonoSingleton<OfflineBI>
{
    private const int InformationalLevel = 6;
    private const double TimeoutSeconds = 30;

    /// <summary>Adds the device's details to <paramref name="eventData"/> and posts it once. The response is ignored.</summary>
    public void SendEvent(string eventType, JObject eventData)
    {
        var url = ClientSystemConfig.Instance.offlineBIURL;
        if (string.IsNullOrEmpty(url))
            return;

        var device = World.Application.Device;
        eventData.Add("short_message", eventType);
        eventData.Add("level", InformationalLevel);
        eventData.Add("_client_timestamp", DateTimeExt.UnixTimeMS() / 1000.0);
        eventData.Add("_os", device.OperatingSystem);
        eventData.Add("_gpu", device.Graphics);
        eventData.Add("_gpu_memory", device.GraphicsMemory);
        eventData.Add("_system_memory", device.Memory);
        eventData.Add("_device_model", device.Model);
        eventData.Add("_gpu_driver_version", device.GraphicsVersion);
        eventData.Add("_device_id", DeviceId.GetDeviceId(clientId: 1));

        var body = new StringContent(eventData.ToString(Formatting.None), new MediaTypeHeaderValue("application/json"));
        World.Web.Post(url, body, TimeoutSeconds, maxBytes: 0);
    }
}
