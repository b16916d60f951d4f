using System.Runtime.InteropServices;
using Newtonsoft.Json.Linq;

/// <summary>
/// The process that gets killed: a game server whose players have a <see cref="Ledger"/>. It logs everything, and every save.
/// </summary>
internal static class CrashServer
{
    public const string Command = "serve";
    public const string Listening = "Crash server: listening";
    public const string DiskIsFull = "Crash server: the disk is full";

    /// <summary>Followed by the device id and the count that the store has confirmed.</summary>
    public const string Saved = "Crash server: saved ";

    /// <summary>Each of the two blocks then spans several pages of the database.</summary>
    private const int LedgerEntries = 1000;
    private const int FileSizeLimit = 1;
    private const PosixSignal FileSizeExceeded = (PosixSignal)25;

    /// <param name="fillsDiskAt">The number of sessions from which no file can be written any more, or 0 for never.</param>
    public static int Run(int fillsDiskAt)
    {
        PosixSignalRegistration? ignoredSignal = null;
        var exitCode = ToolServer.Run("duskmire-crash", Configure, OnListening);
        ignoredSignal?.Dispose();
        return exitCode;

        void OnListening()
        {
            NetworkServer.Instance.OnPlayerCreated += static player => ReportSaves(player.Object.Get<SessionComponent>()!.profileId);
            ignoredSignal = PosixSignalRegistration.Create(FileSizeExceeded, static context => context.Cancel = true);
            if (fillsDiskAt > 0)
                Async.Instance.Wait(() => SessionTable.Instance.TotalSessions == fillsDiskAt && !IsSaving(), FillDisk);
            Console.WriteLine(Listening);
        }
    }

    private static void Configure(World world)
    {
        Logging.OverrideLoggingLevel = LogType.Log;
        Ledger.AddToServer(world);
        world.Get<Ledger>().EntryCount = LedgerEntries;
    }

    /// <summary>A save that was written before the disk filled must not be reported after it.</summary>
    private static bool IsSaving() => SessionTable.Instance.AllSessions.Any(static session => session.saveOrUnlockInProgress);

    private static void ReportSaves(ProfileId profileId)
    {
        ProfileWatchService.Instance.UnwatchProfile(profileId, "Ledger", Report);
        ProfileWatchService.Instance.WatchProfile(profileId, "Ledger", Report);

        static void Report(ProfileId id, string blockId, string data) =>
            Console.WriteLine($"{Saved}{id.entryId} {JObject.Parse(data)["count"]}");
    }

    /// <summary>With a file size limit of 0 the system refuses every write, which needs no rights to mount a small disk.</summary>
    private static void FillDisk()
    {
        if (SetResourceLimit(FileSizeLimit, [0, 0]) != 0)
            throw new IOException("The file size limit cannot be set");
        Console.WriteLine(DiskIsFull);
    }

    [DllImport("libc", EntryPoint = "setrlimit")]
    private static extern int SetResourceLimit(int resource, ulong[] softAndHardLimit);
}
