using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Tarvel;

/// <summary>
/// The envelope of a login: blocks of RSA, each with its length before it and random bytes in front of its data, so that
/// the same login never looks the same twice.
/// </summary>
internal static class LoginCrypto
{
    /// <summary>The largest envelope that is sent and taken.</summary>
    public const int MaxSize = ConnectionConfig.MaxFragmentedSize;

    private const int RandomSize = 8;
    private const int PaddingSize = 11; // what PKCS #1 v1.5 takes of each block

    public static byte[] Encrypt(RSA publicKey, ReadOnlySpan<byte> data)
    {
        var blockSize = publicKey.KeySize / 8;
        var envelope = new MemoryStream();
        Span<byte> plain = stackalloc byte[blockSize - PaddingSize],
            length = stackalloc byte[2];
        while (!data.IsEmpty)
        {
            var size = Math.Min(data.Length, plain.Length - RandomSize);
            RandomNumberGenerator.Fill(plain[..RandomSize]);
            data[..size].CopyTo(plain[RandomSize..]);
            data = data[size..];
            var block = publicKey.Encrypt(plain[..(RandomSize + size)], RSAEncryptionPadding.Pkcs1);
            BinaryPrimitives.WriteUInt16LittleEndian(length, (ushort)block.Length);
            envelope.Write(length);
            envelope.Write(block);
        }
        envelope.Write([0, 0]);
        return envelope.ToArray();
    }

    /// <summary>The data, followed by zeros up to the length of the envelope. Throws for one that was not made for this key.</summary>
    public static byte[] Decrypt(RSA privateKey, ReadOnlySpan<byte> envelope)
    {
        var data = new byte[envelope.Length];
        var written = 0;
        while (BinaryPrimitives.ReadUInt16LittleEndian(envelope) is > 0 and var length)
        {
            var plain = privateKey.Decrypt(envelope.Slice(2, length), RSAEncryptionPadding.Pkcs1).AsSpan(RandomSize);
            plain.CopyTo(data.AsSpan(written));
            written += plain.Length;
            envelope = envelope[(2 + length)..];
        }
        return data;
    }
}
