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
    /// Whether <see cref="Quit"/> was called. Components are notified at the end of the frame, and then <see cref="HasEnded"/> is
    /// set.
    /// </summary>
    public bool IsQuitting { get; private set; }

    public bool HasEnded { get; private set; }

    public void Quit() => IsQuitting = true;

    /// <summary>Reports that the player switched to another program or came back, and notifies all components.</summary>
    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        using (world.Enter())
            world.Lifecycle.NotifyAll(component => component.OnApplicationPaused(paused));
    }

    internal void EndIfAsked()
    {
        if (!IsQuitting || HasEnded)
            return;
        HasEnded = true;
        world.Lifecycle.NotifyAll(static component => component.OnApplicationQuits());
        preferences?.Save();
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
