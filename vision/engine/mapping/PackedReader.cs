using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Tarvel.Vision;

/// <summary>Reads what a <see cref="PackedWriter"/> wrote. Anything else throws <see cref="InvalidDataException"/>.</summary>
internal ref struct PackedReader
{
    private readonly string subject;
    private ReadOnlySpan<byte> rest;

    /// <param name="subject">What the exception calls the file.</param>
    public PackedReader(ReadOnlySpan<byte> bytes, string signature, string subject)
    {
        this.subject = subject;
        Require(bytes.Length >= signature.Length + SHA256.HashSizeInBytes && bytes.StartsWith(Encoding.ASCII.GetBytes(signature)));
        var content = bytes[..^SHA256.HashSizeInBytes];
        Require(bytes.EndsWith(SHA256.HashData(content)));
        rest = content[signature.Length..];
    }

    public readonly void Require([DoesNotReturnIf(false)] bool condition)
    {
        if (!condition)
            throw new InvalidDataException($"The {subject} is damaged, or of another version");
    }

    public T Read<T>()
        where T : unmanaged => Take<T>(1)[0];

    public T[] ReadArray<T>()
        where T : unmanaged => Take<T>(Read<int>()).ToArray();

    private ReadOnlySpan<T> Take<T>(int count)
        where T : unmanaged
    {
        var available = MemoryMarshal.Cast<byte, T>(rest);
        Require(count >= 0 && count <= available.Length);
        var taken = available[..count];
        rest = rest[MemoryMarshal.AsBytes(taken).Length..];
        return taken;
    }
}
