namespace Tarvel.Infrastructure;

/// <summary>The base of every service interface: events about the link to the service. A mock is connected from the start.</summary>
public interface ServiceConnection
{
    /// <summary>Runs a handler once: inside the add if the service is connected, otherwise when it next connects.</summary>
    event Action OnNextConnectedOrImmediately;

    /// <summary>Runs a handler once, when the link next opens. A mock never does.</summary>
    event Action OnNextConnected;

    /// <summary>Runs a handler inside the add if the service is connected, and whenever the link opens later.</summary>
    event Action OnEachReconnectionAndImmediatelyIfConnected;

    /// <summary>Runs a handler whenever the link opens, before those of <see cref="OnNextConnected"/>. A mock never does.</summary>
    event Action OnEachReconnection;
}
