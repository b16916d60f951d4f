/*
 * Connects the profile service to its host. It supplies either the mock or the network client, and
 * gives the host the session count and the admin pages. Once wired, the chosen service goes to the
 * ProfileWatchService singleton, which also listens on the host's JSON-RPC server and is told to
 * end its watches on Quit.
 */
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class ProfileWiring() : ServiceWiring<ProfileService>(NetworkServiceType.PROFILE)
{
    protected override bool IsNeededForLogin => true;

    protected internal override void Wire(NetworkServices host, NetworkService? entry)
    {
        base.Wire(host, entry);
        var sessions = SessionTable.Instance;
        // This is a function and not a number, so each call reads the current total.
        host.CountSessions = () => sessions.TotalSessions;
        host.RegisterAdminWebPages(sessions.RegisterAdminWebPages);
    }

    protected internal override void Quit(NetworkServices host) => ProfileWatchService.Instance.Quit();

    protected override ProfileService CreateMock(NetworkServices host) =>
        new DocStoreProfileService { OurGameId = GameId, DisplayNameService = host.DisplayNameService };

    protected override ProfileService CreateClient(NetworkServices host) => new NetworkProfileService();

    protected override void OnWired(NetworkServices host, ProfileService service)
    {
        ProfileWatchService.Instance.ProfileService = service;
        ProfileWatchService.Instance.RegisterRemoteCallbacks(host.JsonRpcServer);
    }
}

public sealed partial class NetworkServices
{
    public ProfileService? ProfileService => GetService<ProfileService>();
}
