using System.Net.NetworkInformation;
using System.Reflection;

namespace Engine;

/// <summary>The program as its world sees it: where its files are, what it runs on, and how it ends.</summary>
public sealed class Application(World world)
{
    private readonly Lazy<Device> device = new(static () => new Device());
    private Preferences? preferences;
    private bool? hasInternet;

    /// <summary>What authors wrote; never written to.</summary>
    public string ContentFolder
    {
        get => field ??= FindContent();
        set;
    }

    /// <summary>Where the program may keep data, or null where there is no such place; whoever needs it then answers with a failure.</summary>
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

    /// <summary>Shows what helps developers and would bother players.</summary>
    public bool IsDevelopmentBuild { get; set; } =
#if DEBUG
        true;
#else
        false;
#endif

    public string Version { get; set; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>The name by which stores and servers know the program.</summary>
    public string Identifier { get; set; } = Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    /// <summary>Whether any network but the machine's own is up; tests may say so.</summary>
    public bool HasInternet
    {
        get => hasInternet ?? NetworkInterface.GetIsNetworkAvailable();
        set => hasInternet = value;
    }

    public bool IsPaused { get; private set; }

    /// <summary>Asked to end. The components hear it at the end of this frame; then <see cref="HasEnded"/> tells the main loop to stop.</summary>
    public bool IsQuitting { get; private set; }

    public bool HasEnded { get; private set; }

    public void Quit() => IsQuitting = true;

    /// <summary>The player turned to another program, or came back.</summary>
    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        using (world.Enter())
            world.Lifecycle.TellAll(component => component.OnApplicationPaused(paused));
    }

    internal void EndIfAsked()
    {
        if (!IsQuitting || HasEnded)
            return;
        HasEnded = true;
        world.Lifecycle.TellAll(static component => component.OnApplicationQuits());
        preferences?.Save();
    }

    /// <summary>The content folder beside the program or, in a clone, in a folder above it. Its README tells it from any other of that name.</summary>
    public static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content") is var content && File.Exists(Path.Combine(content, "README.md")))
                return content;
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
