using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Tarvel;

/// <summary>
/// The envelope of a login: blocks of RSA, each with its length before it and random bytes in front of its data, so that
/// the same login never looks the same twice.
/// </summary>
public static class LoginCrypto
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

    /// <summary>
    /// Returns the data, followed by zeros up to the length of the envelope. Throws if the block lengths are wrong. A block
    /// that was not made for this key gives random bytes.
    /// </summary>
    public static byte[] Decrypt(RSA privateKey, ReadOnlySpan<byte> envelope) => Decrypt(privateKey, envelope, out _);

    /// <summary>Decrypts a login and also returns its length, so that a short login is not read into the padding.</summary>
    public static byte[] Decrypt(RSA privateKey, ReadOnlySpan<byte> envelope, out int written)
    {
        var data = new byte[envelope.Length];
        written = 0;
        while (BinaryPrimitives.ReadUInt16LittleEndian(envelope) is > 0 and var length)
        {
            if (length != privateKey.KeySize / 8)
                throw new InvalidDataException($"A block of {length} bytes does not fit the key");
            var plain = DecryptBlock(privateKey, envelope.Slice(2, length)).AsSpan(RandomSize);
            plain.CopyTo(data.AsSpan(written));
            written += plain.Length;
            envelope = envelope[(2 + length)..];
        }
        return data;
    }

    // A sender who can tell bad padding from bad content can decrypt a captured login by trial (Bleichenbacher's attack).
    private static byte[] DecryptBlock(RSA privateKey, ReadOnlySpan<byte> block)
    {
        var substitute = RandomNumberGenerator.GetBytes(RandomNumberGenerator.GetInt32(RandomSize, block.Length - PaddingSize + 1));
        try
        {
            var plain = privateKey.Decrypt(block, RSAEncryptionPadding.Pkcs1);
            return plain.Length >= RandomSize ? plain : substitute;
        }
        catch (CryptographicException)
        {
            return substitute;
        }
    }
}
