/// <summary>Connects the client of a command-line tool to a server in another process on this machine.</summary>
public static class ToolClient
{
    /// <summary>Each attempt lasts about three seconds.</summary>
    private const int MaxAttempts = 40;

    private const int DisconnectedExitCode = 3;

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
