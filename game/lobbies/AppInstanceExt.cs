using Tarvel.Infrastructure;

/// <summary>Reads what another game server has told discovery about itself.</summary>
public static class AppInstanceExt
{
    public static string? GetClientVersionRequirements(this AppInstance server) => (string?)server.extraInfo?["clientVersionRequirements"];

    /// <summary>Returns whether that server's players run the given client version, so that they can share a match.</summary>
    public static bool IsServerCompatibleForMatch(this AppInstance server, string? clientVersionRequirements) =>
        server.GetClientVersionRequirements() == clientVersionRequirements;
}
