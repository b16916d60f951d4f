using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Text;

namespace Tarvel;

/// <summary>
/// Reads one received message. The message may lie in a buffer that the next one overwrites: what is needed later
/// has to be read, not kept.
/// </summary>
public sealed partial class NetworkReader
{
    private byte[] bytes;

    public NetworkReader(byte[] bytes, int dataSize) => Reset(bytes, dataSize);

    /// <summary>The length of the message. The array behind it may be longer.</summary>
    public int dataSize { get; private set; }

    /// <summary>The number of bytes read.</summary>
    public int Position { get; private set; }

    public int BytesLeft => dataSize - Position;

    /// <summary>Starts to read another message.</summary>
    [MemberNotNull(nameof(bytes))]
    internal void Reset(byte[] bytes, int dataSize)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)dataSize, (uint)bytes.Length);
        this.bytes = bytes;
        this.dataSize = dataSize;
        SeekZero();
    }

    /// <summary>Back to the start, to read the message once more.</summary>
    public void SeekZero() => Position = 0;

    public byte ReadByte() => Take(1)[0];

    public sbyte ReadSByte() => (sbyte)ReadByte();

    /// <summary>Only 1 is true.</summary>
    public bool ReadBoolean() => ReadByte() == 1;

    public char ReadChar() => (char)ReadByte();

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public ulong ReadUInt64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    public float ReadSingle() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    public string ReadString()
    {
        var count = ReadUInt16();
        if (count >= EnginePort.NetworkWriter.MAX_STRING_SIZE)
            throw new IndexOutOfRangeException($"ReadString() too long: {count}");
        var text = Encoding.UTF8.GetString(TakeBlock(count));
        ThrowIfNotWritable(text); // each invalid byte has become a replacement character of three bytes
        return text;
    }

    /// <summary>Refuses text that could not be sent on. Stored in a container, it would disconnect everyone who sees it.</summary>
    private static void ThrowIfNotWritable(string text)
    {
        var size = Encoding.UTF8.GetByteCount(text);
        if (size >= EnginePort.NetworkWriter.MAX_STRING_SIZE)
            throw new IndexOutOfRangeException($"ReadString() too long: {size}");
    }

    public byte[] ReadBytes(int count)
    {
        if (count < 0)
            throw new IndexOutOfRangeException($"NetworkReader ReadBytes {count}");
        return TakeBlock(count).ToArray();
    }

    public byte[] ReadBytesAndSize() => ReadBytes(ReadUInt16());

    public Vector2 ReadVector2() => new(ReadSingle(), ReadSingle());

    public Vector3 ReadVector3() => new(ReadSingle(), ReadSingle(), ReadSingle());

    public Vector4 ReadVector4() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());

    public Quaternion ReadQuaternion() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());

    public Color ReadColor() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());

    public Color32 ReadColor32() => new(ReadByte(), ReadByte(), ReadByte(), ReadByte());

    public Rect ReadRect() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());

    public Plane ReadPlane() => new(ReadVector3(), ReadSingle());

    public Ray ReadRay() => new(ReadVector3(), ReadVector3());

    public Matrix4x4 ReadMatrix4x4() => Matrix4x4.Create(ReadVector4(), ReadVector4(), ReadVector4(), ReadVector4());

    /// <summary>All that has not been read yet.</summary>
    internal ReadOnlySpan<byte> TakeRest() => TakeBlock(BytesLeft);

    /// <summary>
    /// Reads an element count. Each element takes at least a byte, so a count above the remaining bytes is rejected before memory
    /// is allocated.
    /// </summary>
    internal int ReadCount()
    {
        var count = ReadInt32();
        if (count < 0 || count > BytesLeft)
            throw new InvalidDataException($"A message announces {count} elements in {BytesLeft} bytes");
        return count;
    }

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > BytesLeft)
        {
            Position = dataSize;
            throw new IndexOutOfRangeException($"NetworkReader:ReadByte out of range:{this}");
        }
        Position += count;
        return bytes.AsSpan(Position - count, count);
    }

    private ReadOnlySpan<byte> TakeBlock(int count)
    {
        if (count > BytesLeft)
            throw new IndexOutOfRangeException($"NetworkReader:ReadBytes out of range: ({count}) {this}");
        return Take(count);
    }

    public override string ToString() => $"NetBuf sz:{dataSize} pos:{Position}";
}
