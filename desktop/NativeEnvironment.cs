using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// The environment variables that native libraries read. .NET has a copy of its own, which it also passes on to the processes that it starts.
/// </summary>
internal static partial class NativeEnvironment
{
    public static void Set(string name, string value)
    {
        if (OperatingSystem.IsLinux())
            _ = SetVariable(name, value, overwrite: 1);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
