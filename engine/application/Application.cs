using System.Net.NetworkInformation;
using System.Reflection;

namespace Engine;

/// <summary>The running program: its folders, its device, its version, and whether it is paused or quitting.</summary>
public sealed class Application(World world)
{
    private readonly Lazy<Device> device = new(static () => new Device());
    private Preferences? preferences;
    private bool? hasInternet;

    /// <summary>The read-only folder of the game's content.</summary>
    public string ContentFolder
    {
        get => field ??= FindContent();
        set;
    }

    /// <summary>
    /// Folders, laid out like <see cref="ContentFolder"/>, whose configuration files come before its own. The first wins.
    /// </summary>
    public List<string> ConfigFolders { get; } = [];

    /// <summary>The folder for saved data, or null if there is none. Operations that need it then report failure.</summary>
    public string? PersistentFolder
    {
        get;
        set
        {
            if (preferences is not null)
                throw new InvalidOperationException("The persistent folder is set before anyone reads preferences");
            field = value;
        }
    }

    public Preferences Preferences =>
        preferences ??= new Preferences(PersistentFolder is { } folder ? Path.Combine(folder, "preferences.json") : null, world.Log);

    public Device Device => device.Value;

    /// <summary>Whether developer tools are shown. Defaults to true in a debug build.</summary>
    public bool IsDevelopmentBuild { get; set; } =
#if DEBUG
        true;
#else
        false;
#endif

    public string Version { get; set; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>The name that identifies the program to stores and servers.</summary>
    public string Identifier { get; set; } = Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    /// <summary>Whether any network other than loopback is available. Tests can set it.</summary>
    public bool HasInternet
    {
        get => hasInternet ?? NetworkInterface.GetIsNetworkAvailable();
        set => hasInternet = value;
    }

    public bool IsPaused { get; private set; }

    /// <summary>
    /// Whether <see cref="Quit"/> was called. At the end of the first frame in which <see cref="WantsToQuit"/> agrees,
    /// components are notified and <see cref="HasEnded"/> is set.
    /// </summary>
    public bool IsQuitting { get; private set; }

    public bool HasEnded { get; private set; }

    /// <summary>The code that the process should end with: 0, unless <see cref="Fail"/> was called.</summary>
    public int ExitCode { get; private set; }

    /// <summary>
    /// Asked at the end of every frame after <see cref="Quit"/>. A handler that returns false keeps the application running.
    /// </summary>
    public event Func<bool>? WantsToQuit;

    public void Quit() => IsQuitting = true;

    /// <summary>Logs why the application cannot go on, and quits with an <see cref="ExitCode"/> of 1.</summary>
    public void Fail(string reason)
    {
        world.Log.Write(LogType.Error, reason);
        ExitCode = 1;
        Quit();
    }

    /// <summary>
    /// Returns the path of a file in the first of the <see cref="ConfigFolders"/> that has it, or else in the content folder.
    /// </summary>
    public string FindConfigFile(string relativePath) =>
        ConfigFolders.Select(folder => Path.Combine(folder, relativePath)).FirstOrDefault(Path.Exists)
        ?? Path.Combine(ContentFolder, relativePath);

    /// <summary>Returns every existing file of that name, in the order of the <see cref="ConfigFolders"/>, the content folder's last.</summary>
    public List<string> FindConfigFiles(string relativePath) =>
        [.. ConfigFolders.Append(ContentFolder).Select(folder => Path.Combine(folder, relativePath)).Where(Path.Exists)];

    /// <summary>Notifies all components that the game was suspended or resumed. A desktop lets it run in the background.</summary>
    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        using (world.Enter())
            world.Lifecycle.NotifyAll(component => component.OnApplicationPaused(paused));
    }

    internal void EndIfAsked(bool force = false)
    {
        if (!IsQuitting || HasEnded)
            return;
        if (!AskHandlers() && !force)
            return;
        HasEnded = true;
        world.Lifecycle.NotifyAll(static component => component.OnApplicationQuits());
        preferences?.Save();
    }

    /// <summary>A method of its own, or its closure would be allocated in every frame.</summary>
    private bool AskHandlers()
    {
        var isAgreed = true;
        foreach (var handler in Delegate.EnumerateInvocationList(WantsToQuit))
            world.Guard(() => isAgreed &= handler());
        return isAgreed;
    }

    /// <summary>Finds the content folder beside the program or, in a clone, in a folder above it. It is recognised by its README.</summary>
    public static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content") is var content && File.Exists(Path.Combine(content, "README.md")))
                return content;
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
