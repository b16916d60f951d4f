using static Desktop.Xlib;

namespace Desktop;

/// <summary>
/// Full screen as X11 desktops have it: the window manager makes the window cover its monitor, and keeps doing so when that changes.
/// Raylib's own way bypasses the window manager. The window then hides other programs, and GNOME never lets it shrink again.
/// </summary>
internal sealed unsafe class X11WindowManager(nint display, X11EventQueue events)
{
    private const nint SubstructureRedirect = 1 << 20;

    private readonly nint root = XDefaultRootWindow(display);
    private readonly nint state = XInternAtom(display, "_NET_WM_STATE", 0);
    private readonly nint fullScreen = XInternAtom(display, "_NET_WM_STATE_FULLSCREEN", 0);
    private readonly nint supported = XInternAtom(display, "_NET_SUPPORTED", 0);

    /// <summary>Whether a window manager runs that has a full screen.</summary>
    public bool HasFullScreen => IsRunning && ReadAtoms(root, supported).Contains(fullScreen);

    /// <summary>Tested by what only a window manager does. Its properties can outlast it.</summary>
    private bool IsRunning
    {
        get
        {
            XWindowAttributes attributes;
            return XGetWindowAttributes(display, root, &attributes) != 0 && (attributes.AllEventMasks & SubstructureRedirect) != 0;
        }
    }

    /// <summary>Asks for full screen, or for its end. Returns false if the window is not known yet: try again in the next frame.</summary>
    public bool TryRequestFullScreen(bool isFullScreen)
    {
        const int clientMessage = 33;
        const int bitsOfAValue = 32;
        const int sentByApplication = 1;
        const nint toWindowManager = (1 << 19) | SubstructureRedirect; // only a window manager receives these
        if (events.Window == 0)
            return false;

        XEvent request = default;
        request[0] = clientMessage;
        request[4] = events.Window;
        request[5] = state;
        request[6] = bitsOfAValue;
        request[7] = isFullScreen ? 1 : 0;
        request[8] = fullScreen;
        request[10] = sentByApplication;
        _ = XSendEvent(display, root, propagate: 0, toWindowManager, &request);
        _ = XFlush(display);
        return true;
    }

    /// <summary>Returns whether the window now has full screen, or null if its state has not changed since the last call.</summary>
    public bool? ReadChange()
    {
        if (events.Window == 0 || !events.HasChangedProperty)
            return null;
        events.HasChangedProperty = false;
        return ReadAtoms(events.Window, state).Contains(fullScreen);
    }

    private nint[] ReadAtoms(nint window, nint property)
    {
        const nint atomType = 4;
        const int maxCount = 1024;
        _ = XGetWindowProperty(
            display,
            window,
            property,
            0,
            maxCount,
            delete: 0,
            atomType,
            out _,
            out _,
            out var count,
            out _,
            out var values
        );
        var atoms = new ReadOnlySpan<nint>(values, (int)count).ToArray();
        _ = XFree(values);
        return atoms;
    }
}
