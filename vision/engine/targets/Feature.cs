using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>256 brightness comparisons around a key point (ORB).</summary>
[StructLayout(LayoutKind.Sequential)]
internal readonly record struct Descriptor(ulong A, ulong B, ulong C, ulong D)
{
    public const int Bits = 256;

    /// <summary>The number of bits that differ.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public int DistanceTo(in Descriptor other) =>
        BitOperations.PopCount(A ^ other.A)
        + BitOperations.PopCount(B ^ other.B)
        + BitOperations.PopCount(C ^ other.C)
        + BitOperations.PopCount(D ^ other.D);
}

internal readonly record struct Feature(Keypoint Keypoint, Descriptor Descriptor);
