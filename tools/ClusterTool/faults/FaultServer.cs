/// <summary>
/// The game server of a <see cref="FaultRun"/>. Its players have a <see cref="PaymentHistory"/>, and it reports what it holds.
/// </summary>
internal static class FaultServer
{
    public const string Command = "serve";

    /// <summary>Followed by a player's PUID and the lobby of the match that they were paid for.</summary>
    public const string Paid = "Fault server: paid ";

    /// <summary>Followed by a <see cref="ServerStatus"/> as JSON.</summary>
    public const string Status = "Fault server: status ";

    /// <summary>Followed by the description of a damaged profile.</summary>
    public const string Damaged = "Fault server: damaged ";

    /// <summary>
    /// Followed by the lobbies of the whole cluster that have players, as a JSON array. Written while the server has no session.
    /// </summary>
    public const string Lobbies = "Fault server: lobbies ";

    private const int MaxLobbiesListed = 10000;
    private const float LobbiesSeconds = 1;
    private const float StatusSeconds = 0.25f;

    public static int Run() => ToolServer.Run("duskmire-faults", Configure, StartReports);

    private static void Configure(World world) => world.Get<PlayerEntity>().CreateExtraComponents = static () => [new PaymentHistory()];

    private static void StartReports()
    {
        Console.WriteLine(LocalCluster.ServerIsReady);
        Async.Instance.Run(ReportStatus());
        Async.Instance.Run(ReportLobbies());
    }

    private static IEnumerator<Wait?> ReportLobbies()
    {
        var filter = LobbyFilter.CreateFilter(LobbyFilter.LobbyFilterType.ResultCountFilter, MaxLobbiesListed);
        while (true)
        {
            yield return Wait.RealSeconds(LobbiesSeconds);
            if (SessionTable.Instance.TotalSessions == 0)
                NetworkServices.Instance.MatchmakingService?.ListLobbies([filter], Write);
        }

        // The backend keeps an empty lobby for some minutes, in case its creator is about to join.
        static void Write(IEnumerable<Lobby> lobbies)
        {
            var occupied = lobbies.Where(static lobby => lobby.PlayersInLobby.Count > 0).Select(static lobby => lobby.ToJObject());
            Console.WriteLine(Lobbies + Newtonsoft.Json.JsonConvert.SerializeObject(occupied));
        }
    }

    private static IEnumerator<Wait?> ReportStatus()
    {
        while (true)
        {
            var ownId = ActiveMatchTableProvider.OwnInstanceId;
            var players = World.Current.FindAll<ActiveMatchPlayerServer>();
            var hosts = players.Select(static player => player.ActiveMatch?.ServerInstanceId).OfType<long>();
            var sessionCount = SessionTable.Instance.TotalSessions;
            var status = new ServerStatus(
                ownId,
                sessionCount,
                ActiveMatchTable.Instance.Matches.Count,
                [.. hosts.Where(host => host != ownId)]
            );
            Console.WriteLine(Status + Newtonsoft.Json.JsonConvert.SerializeObject(status));
            yield return Wait.RealSeconds(StatusSeconds);
        }
    }
}
