using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>
/// The bytes that describe a target. A key point is four little-endian 16-bit fractions: x of the width, y of the height,
/// angle of a full turn, size of the width. The descriptor bytes hold 32 for each key point, and then a JPEG thumbnail,
/// because recognition is given no picture of its own.
/// </summary>
public static class TargetFormat
{
    public const int KeypointBytes = 8;
    public const int DescriptorBytes = 32;

    private const int MaxPixels = 16_384;
    private const float One = ushort.MaxValue;

    /// <summary>Why the engine cannot take such a target, or null if it can.</summary>
    public static string? FindProblem(int pixelWidth, int pixelHeight, int keypointCount, int keypointBytes, int descriptorBytes)
    {
        if (pixelWidth is <= 0 or > MaxPixels || pixelHeight is <= 0 or > MaxPixels)
            return $"its size is {pixelWidth}x{pixelHeight} pixels";
        if (keypointCount <= 0 || keypointBytes == 0 || descriptorBytes == 0)
            return "it has no key points or no descriptors";
        if (keypointCount > keypointBytes / KeypointBytes)
            return $"{keypointBytes} bytes do not hold {keypointCount} key points";
        if (keypointCount > (descriptorBytes - 1) / DescriptorBytes)
            return $"{descriptorBytes} bytes do not hold {keypointCount} descriptors and a thumbnail";
        return null;
    }

    internal static Keypoint[] ReadKeypoints(ReadOnlySpan<byte> bytes, int count, Vector2 targetSize)
    {
        var records = MemoryMarshal.Cast<byte, KeypointRecord>(bytes)[..count];
        var keypoints = new Keypoint[count];
        for (var i = 0; i < count; i++)
        {
            var (x, y, angle, size) = records[i];
            keypoints[i] = new Keypoint(new Vector2(x, y) / One * targetSize, angle / One * MathF.Tau, size / One * targetSize.X);
        }
        return keypoints;
    }

    internal static byte[] WriteKeypoints(IEnumerable<Keypoint> keypoints, Vector2 imageSize)
    {
        var records = keypoints.Select(point => new KeypointRecord(
            Fraction(point.Position.X / imageSize.X),
            Fraction(point.Position.Y / imageSize.Y),
            Fraction(point.Angle / MathF.Tau),
            Fraction(point.Size / imageSize.X)
        ));
        return MemoryMarshal.AsBytes(records.ToArray().AsSpan()).ToArray();

        static ushort Fraction(float value) => (ushort)MathF.Round(Math.Clamp(value, 0, 1) * One);
    }

    internal static Descriptor[] ReadDescriptors(ReadOnlySpan<byte> bytes, int count) =>
        MemoryMarshal.Cast<byte, Descriptor>(bytes)[..count].ToArray();

    internal static byte[] ReadThumbnail(ReadOnlySpan<byte> descriptorBytes, int count) =>
        descriptorBytes[(count * DescriptorBytes)..].ToArray();

    internal static byte[] WriteDescriptors(Descriptor[] descriptors, byte[] thumbnail) =>
        [.. MemoryMarshal.AsBytes(descriptors.AsSpan()), .. thumbnail];

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct KeypointRecord(ushort X, ushort Y, ushort Angle, ushort Size);
}
