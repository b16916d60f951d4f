namespace Engine.UI;

/// <summary>
/// What the system around the game offers. A window puts the real one into its world; without one, everything is only
/// remembered, which is what tests look at.
/// </summary>
public class Platform
{
    public virtual string ClipboardText { get; set; } = "";

    /// <summary>Keeps the screen from going dark while the player waits with idle hands.</summary>
    public virtual bool StaysAwake { get; set; }

    /// <summary>How often the device shook.</summary>
    public int Vibrations { get; private set; }

    /// <summary>The web addresses that were opened, the last one last.</summary>
    public List<Uri> OpenedAddresses { get; } = [];

    /// <summary>
    /// Shows a page in the player's browser. Addresses come from servers and adverts, so only http and https pass: any
    /// other scheme could start a program. False when the address was refused or nothing could open it.
    /// </summary>
    public bool OpenWebAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https") || !Open(uri))
            return false;
        OpenedAddresses.Add(uri);
        return true;
    }

    /// <summary>Shakes the device in the player's hand, where it can.</summary>
    public virtual void Vibrate(long milliseconds) => Vibrations++;

    protected virtual bool Open(Uri address) => true;
}
