/// <summary>Helps a command-line tool to talk over the network with another process on this machine.</summary>
public static class ToolClient
{
    /// <summary>Each attempt lasts about three seconds.</summary>
    private const int MaxAttempts = 40;

    private const int DisconnectedExitCode = 3;

    /// <summary>Simulates a bad network in both directions.</summary>
    public static ClientNetworkConfig SimulateBadNetwork(int delayMilliseconds, float lossPercentage) =>
        new()
        {
            useSimulator = true,
            minInDelay = delayMilliseconds,
            maxInDelay = delayMilliseconds,
            minOutDelay = delayMilliseconds,
            maxOutDelay = delayMilliseconds,
            packetLossPercentage = lossPercentage,
        };

    /// <summary>Quits the world when standard input ends, so that the process does not outlive its parent.</summary>
    /// <param name="onLine">Gets each line of the input, in the world.</param>
    public static void QuitAtEndOfInput(this World world, Action<string>? onLine = null) =>
        new Thread(() =>
        {
            while (Console.ReadLine() is { } line)
                world.Post(() => onLine?.Invoke(line));
            world.Post(world.Application.Quit);
        })
        {
            IsBackground = true,
        }.Start();

    /// <summary>
    /// Connects, and ends the process when the connection is refused or lost. An attempt without an answer is repeated, because a
    /// server answers between two frames, and on a busy machine its first frames outlast an attempt.
    /// </summary>
    public static void ConnectOrExit(this NetworkClient client, int port)
    {
        var attempts = 0;
        Connect();

        void Connect()
        {
            attempts++;
            client.Connect("127.0.0.1", port, (error, _) => HandleResult(error));
        }

        void HandleResult(NetworkError error)
        {
            if (error == NetworkError.Ok)
                client.OnDisconnectedFromServer += static () => Exit("The connection was lost");
            else if (error == NetworkError.Timeout && attempts < MaxAttempts)
                client.World.Post(Connect); // the client closes its socket after this callback
            else
                Exit($"Connection attempt {attempts} failed: {error}");
        }
    }

    private static void Exit(string reason)
    {
        Console.Error.WriteLine(reason);
        Environment.Exit(DisconnectedExitCode);
    }
}
