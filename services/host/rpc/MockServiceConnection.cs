namespace Tarvel.Infrastructure;

/// <summary>The base of the in-process services. A mock completes every operation inside the call.</summary>
public abstract class MockServiceConnection : Component, ServiceConnection
{
    public event Action OnNextConnectedOrImmediately
    {
        add => value();
        remove { }
    }

    public event Action OnNextConnected
    {
        add { }
        remove { }
    }

    public event Action OnEachReconnectionAndImmediatelyIfConnected
    {
        add => value();
        remove { }
    }

    public event Action OnEachReconnection
    {
        add { }
        remove { }
    }
}
