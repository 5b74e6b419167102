using System.Runtime.InteropServices;

namespace Wadi.Desktop;

/// <summary>
/// Knows of every press of the mouse, however short. The window library compares the mouse's state from frame to frame,
/// so a click is lost on it that begins and ends between two looks: in a slow frame, or from a touchpad. X11 alone tells.
/// </summary>
internal sealed unsafe partial class QuickPresses
{
    private const string Xlib = "libX11.so.6", XInput = "libXi.so.6";
    private const int GenericEvent = 35, RawButtonPress = 15, AllMasterDevices = 1, LeftButton = 1;

    private readonly nint _display;
    private readonly int _extension;

    public QuickPresses()
    {
        if (!OperatingSystem.IsLinux() || Display.Connection == 0 || !NativeLibrary.TryLoad(XInput, out _)) return;
        if (!Display.HasExtension("XInputExtension", out _extension)) return;
        int major = 2, minor = 0;
        if (XIQueryVersion(Display.Connection, ref major, ref minor) != 0) return;
        _display = Display.Connection;
        uint wanted = 1 << RawButtonPress;
        var mask = new Mask { Device = AllMasterDevices, Length = sizeof(uint), Bits = (nint)(&wanted) };
        _ = XISelectEvents(_display, XDefaultRootWindow(_display), ref mask, 1);
        _ = XFlush(_display);
    }

    /// <summary>Whether the left button has been pressed since the last call, over whatever window.</summary>
    public bool Take()
    {
        bool any = false;
        // Larger than any event.
        nint* e = stackalloc nint[24];
        while (_display != 0 && XPending(_display) > 0)
        {
            _ = XNextEvent(_display, e);
            var head = (Head*)e;
            if (head->Type != GenericEvent || head->Extension != _extension || XGetEventData(_display, e) == 0) continue;
            any |= ((Press*)head->Data)->Button == LeftButton;
            XFreeEventData(_display, e);
        }
        return any;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Mask
    {
        public int Device, Length;
        public nint Bits;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Head
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;
        public uint Cookie;
        public nint Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Press
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;
        public nuint Time;
        public int Device, Source, Button;
    }

    [LibraryImport(Xlib)]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport(Xlib)]
    private static partial int XFlush(nint display);

    [LibraryImport(Xlib)]
    private static partial int XPending(nint display);

    [LibraryImport(Xlib)]
    private static partial int XNextEvent(nint display, nint* e);

    [LibraryImport(Xlib)]
    private static partial int XGetEventData(nint display, nint* e);

    [LibraryImport(Xlib)]
    private static partial void XFreeEventData(nint display, nint* e);

    [LibraryImport(XInput)]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport(XInput)]
    private static partial int XISelectEvents(nint display, nuint window, ref Mask mask, int count);
}
