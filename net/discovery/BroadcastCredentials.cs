/*
 * Defines the layout of a broadcast datagram: three little-endian integers, then the payload.
 * CreateDatagram writes it and Read takes the integers back, so both must keep the same order.
 */
using System.Buffers.Binary;

namespace Tarvel;

/// <summary>The three numbers in front of every broadcast. A listener ignores datagrams with other numbers.</summary>
public readonly record struct BroadcastCredentials(int Key, int Version, int Subversion)
{
    public const int SizeInBytes = 3 * sizeof(int);

    /// <summary>
    /// Throws if the span is shorter than 12 bytes, so check the size first.
    /// </summary>
    public static BroadcastCredentials Read(ReadOnlySpan<byte> datagram) =>
        new(
            BinaryPrimitives.ReadInt32LittleEndian(datagram),
            BinaryPrimitives.ReadInt32LittleEndian(datagram[sizeof(int)..]),
            BinaryPrimitives.ReadInt32LittleEndian(datagram[(2 * sizeof(int))..])
        );

    public byte[] CreateDatagram(ReadOnlySpan<byte> payload)
    {
        // A payload of 20 bytes gives a datagram of 32, with the payload from index 12.
        var datagram = new byte[SizeInBytes + payload.Length];
        BinaryPrimitives.WriteInt32LittleEndian(datagram, Key);
        BinaryPrimitives.WriteInt32LittleEndian(datagram.AsSpan(sizeof(int)), Version);
        BinaryPrimitives.WriteInt32LittleEndian(datagram.AsSpan(2 * sizeof(int)), Subversion);
        payload.CopyTo(datagram.AsSpan(SizeInBytes));
        return datagram;
    }
}
