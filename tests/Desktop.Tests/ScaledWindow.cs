using System.Diagnostics;
using System.Runtime.InteropServices;
using Desktop;

namespace Tests;

/// <summary>A window as a player without a graphics card gets it, on a desktop that is scaled to 150 %.</summary>
public sealed class ScaledWindow : HiddenWindow
{
    private const float DesktopScale = 1.5f;
    private const int UnscaledDotsPerInch = 96;

    protected override Window Open()
    {
        VirtualScreen.Start(Width, Height);
        ScaleDesktop();
        TestSoundDevice.Start();
        return new Window("HiddenWindow", (int)(Width / DesktopScale), (int)(Height / DesktopScale));
    }

    private static void ScaleDesktop()
    {
        // The virtual screen ends with its last connection, which would be that of xrdb. This one lasts until the process ends.
        XOpenDisplay(name: 0).ShouldNotBe(0);

        using var xrdb = Process.Start(new ProcessStartInfo("xrdb", "-nocpp -merge") { RedirectStandardInput = true })!;
        xrdb.StandardInput.WriteLine($"Xft.dpi: {(int)(UnscaledDotsPerInch * DesktopScale)}");
        xrdb.StandardInput.Close();
        xrdb.WaitForExit();
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);
}
