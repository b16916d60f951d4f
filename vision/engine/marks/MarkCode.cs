namespace Tarvel.Vision;

/// <summary>
/// The 64 bits that a card's dots spell. Bytes 0 to 5 are the tag, byte 6 makes the sum of these seven zero, and byte 7 is
/// their CRC-8. A finger misleads the reader in the same way in every frame, and the sum alone would pass one such read in 256.
/// </summary>
public static class MarkCode
{
    public const ulong TagMask = (1UL << 48) - 1;

    /// <summary>The check bits tell what so many dots are. More would leave too few of them to detect a dot that was misread.</summary>
    private const int MaxDoubtfulDots = 2;

    private const int CrcPolynomial = 0x2F;

    public static ulong Encode(ulong tag)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(tag, TagMask);
        var bits = tag | ((ulong)(byte)-SumBytes(tag) << 48);
        return bits | ((ulong)Crc(bits) << 56);
    }

    /// <summary>Whether byte 6 is right.</summary>
    public static bool HasValidSum(ulong bits) => (byte)SumBytes(bits) == 0;

    /// <summary>Whether byte 7 is right.</summary>
    public static bool HasValidCrc(ulong bits) => Crc(bits) == bits >> 56;

    public static bool IsValid(ulong bits) => HasValidCrc(bits) && HasValidSum(bits);

    /// <summary>
    /// Works out up to two doubtful bits from the check bits. Null if that gives no valid code, or if more are in doubt. The CRC
    /// detects any three wrong bits, and the sum all that lie within eight neighbouring dots, so neither one misread dot besides
    /// nor one finger that looks like paper can give a wrong code.
    /// </summary>
    public static ulong? Complete(ulong bits, ulong doubtful)
    {
        if (BitOperations.PopCount(doubtful) > MaxDoubtfulDots)
            return null;

        // Two valid codes differ in at least four bits, so there is no second solution.
        var chosen = doubtful;
        while (true)
        {
            var candidate = (bits & ~doubtful) | chosen;
            if (IsValid(candidate))
                return candidate;
            if (chosen == 0)
                return null;
            chosen = (chosen - 1) & doubtful;
        }
    }

    private static int SumBytes(ulong bits)
    {
        var sum = 0;
        for (var i = 0; i < 7; i++)
            sum += (byte)(bits >> (8 * i));
        return sum;
    }

    private static byte Crc(ulong bits)
    {
        // It starts with all ones, so that a blank border fails.
        var crc = byte.MaxValue;
        for (var i = 0; i < 7; i++)
        {
            crc ^= (byte)(bits >> (8 * i));
            for (var bit = 0; bit < 8; bit++)
                crc = (byte)((crc & 0x80) != 0 ? (crc << 1) ^ CrcPolynomial : crc << 1);
        }
        return crc;
    }
}
