namespace Engine.UI;

/// <summary>
/// The operating system's services. The window installs the real implementation. This base class only records the calls, for tests
/// and for worlds without a window.
/// </summary>
public class Platform
{
    public virtual string ClipboardText { get; set; } = "";

    /// <summary>Whether the display is kept from going to sleep.</summary>
    public bool StaysAwake { get; set; }

    /// <summary>The number of calls of <see cref="Vibrate"/>.</summary>
    public int Vibrations { get; private set; }

    /// <summary>The URLs that were opened, oldest first.</summary>
    public List<Uri> OpenedAddresses { get; } = [];

    /// <summary>
    /// Opens a URL in the player's browser, and returns false if it was refused or could not be opened. Only http and https are
    /// allowed: URLs come from servers and adverts, and another scheme could start a program.
    /// </summary>
    public bool OpenWebAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https") || !Open(uri))
            return false;
        OpenedAddresses.Add(uri);
        return true;
    }

    /// <summary>Hands a link to the program that has registered its scheme. Never pass a link that came from outside.</summary>
    public bool OpenAppLink(Uri link)
    {
        OpenedAddresses.Add(link);
        return Open(link);
    }

    /// <summary>Vibrates the device, if it can.</summary>
    public void Vibrate(long milliseconds) => Vibrations++;

    protected virtual bool Open(Uri address) => true;
}
