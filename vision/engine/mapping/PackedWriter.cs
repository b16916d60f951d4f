using System.Buffers;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Tarvel.Vision;

/// <summary>Writes the files of maps and vocabularies: a signature, values as they lie in memory, and a SHA-256 of both.</summary>
internal sealed class PackedWriter
{
    private readonly ArrayBufferWriter<byte> buffer = new();

    public PackedWriter(string signature) => buffer.Write(Encoding.ASCII.GetBytes(signature));

    public void Write<T>(T value)
        where T : unmanaged => buffer.Write(MemoryMarshal.AsBytes([value]));

    public void WriteArray<T>(ReadOnlySpan<T> values)
        where T : unmanaged
    {
        Write(values.Length);
        buffer.Write(MemoryMarshal.AsBytes(values));
    }

    public byte[] ToBytes() => [.. buffer.WrittenSpan, .. SHA256.HashData(buffer.WrittenSpan)];
}
