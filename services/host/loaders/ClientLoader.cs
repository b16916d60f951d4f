/*
 * Waits for the client's and the shared settings, builds the scene under the loader's own object,
 * and lets it take the loader's place once the client is enabled.
 */
namespace Tarvel.Infrastructure;

/// <summary>Builds the client's root object and, if configured, routes the log to the <see cref="ClientErrorReporter"/>.</summary>
public sealed class ClientLoader : RoleLoader
{
    public required Template clientSceneTemplate;

    protected override void OnCreated() =>
        WhenConfigured<ClientSystemConfig>(() =>
        {
            var root = clientSceneTemplate.Instantiate(Object);
            root.Name = clientSceneTemplate.Name;

            if (ClientSystemConfig.Instance.reportClientErrors)
            {
                var reporter = ClientErrorReporter.Instance;
                reporter.FilterLogType = LogType.Exception;
                // Exceptions are missing here because the reporter takes those from the engine log
                // itself, as its filter set above allows.
                foreach (var type in (LogType[])[LogType.Log, LogType.Warning, LogType.Assert, LogType.Error])
                    Logging.AddLogHandler(type, reporter.HandleLog);
            }

            NetworkBootstrap.WhenClientEnabled(_ => HandOver(root));
        });
}
