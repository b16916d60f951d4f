using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>A corner in a picture.</summary>
/// <param name="Angle">In radians, clockwise.</param>
/// <param name="Size">The diameter of the patch that its descriptor describes, in pixels.</param>
internal readonly record struct Keypoint(Vector2 Position, float Angle, float Size);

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
