/// <summary>
/// The base of a service's test suite. The suite is an abstract class with two empty subclasses, so that every test runs
/// against the mock, and against the network client and the backend.
/// </summary>
public abstract class ServiceTest<TService> : IDisposable
    where TService : class, ServiceConnection
{
    protected ServiceTest(bool usesBackend)
    {
        if (usesBackend)
            Cluster.StartBackend();
        Server = Cluster.StartServer();
        if (usesBackend && Service is not NetworkServiceConnection)
            throw new InvalidOperationException($"The backend does not serve {typeof(TService).Name}");
    }

    protected TestCluster Cluster { get; } = new();

    protected TestServer Server { get; }

    protected TService Service => Server.Services.GetService<TService>()!;

    public void Dispose()
    {
        Cluster.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <inheritdoc cref="TestProcess.Call"/>
    protected T Call<T>(Action<Action<T>> operation) => Server.Call(operation);
}
