namespace Tarvel;

/// <summary>The client library of a marketing-attribution service.</summary>
public interface IAttributionClient
{
    void Connect();

    void SendEvent(string eventName, string? eventValue);
}
