using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The heap of the C library, which holds the buffers of image decoders and the textures of a software renderer.</summary>
internal static unsafe class NativeHeap
{
    private const int TrimThresholdOption = -1;
    private const int MapThresholdOption = -3;

    /// <summary>Less than a small card face.</summary>
    private const int LargeBlockBytes = 256 * 1024;

    /// <summary>The free memory that may stay at the heap's end, so that a frame's temporary blocks cost no system calls.</summary>
    /// <remarks>Software rendering allocates about 64 KB for each draw call, and frees it after the frame.</remarks>
    private const int MaxSpareBytes = 48_000_000;

    /// <summary>
    /// Has large blocks mapped one by one, so that freeing one returns its memory. By default they soon come from the heap, where
    /// small blocks settle in the gaps and the process grows with every match. Does nothing where the C library has no such option.
    /// </summary>
    public static void KeepLargeBlocksApart()
    {
        if (!NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out var address))
            return;
        var setOption = (delegate* unmanaged<int, int, int>)address;
        setOption(MapThresholdOption, LargeBlockBytes);
        setOption(TrimThresholdOption, MaxSpareBytes);
    }

    /// <summary>
    /// Returns the free pages inside the heap to the system, on the thread pool because it can take longer than a frame. Does
    /// nothing where the C library cannot.
    /// </summary>
    public static void StartTrimming()
    {
        if (NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out var address))
            ThreadPool.UnsafeQueueUserWorkItem(static trim => ((delegate* unmanaged<nuint, int>)trim)(0), address, preferLocal: false);
    }
}
