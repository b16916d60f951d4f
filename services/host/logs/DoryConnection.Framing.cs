/*
 * Turns one message into a single byte array that starts with its own total length. Both public
 * factories end in CreateDatagram, which measures everything first, allocates once, then fills the
 * array from front to back. SendMessage uses the form without a partition key, hands the result to
 * SendMessageRaw, and logs the exceptions thrown here for oversized input. The framing touches no
 * connection state, so it runs outside the socket lock.
 */
using System.Buffers.Binary;
using System.Text;

// The datagram format. All integers are big-endian.
public sealed partial class DoryConnection
{
    public const short ANY_PARTITION_API_KEY = 256;
    public const short PARTITION_KEY_API_KEY = 257;
    public const short ANY_PARTITION_API_VERSION = 0;
    public const short PARTITION_KEY_API_VERSION = 0;

    public const int SIZE_FIELD_SIZE = 4;
    public const int API_KEY_FIELD_SIZE = 2;
    public const int API_VERSION_FIELD_SIZE = 2;
    public const int FLAGS_FIELD_SIZE = 2;
    public const int PARTITION_KEY_FIELD_SIZE = 4;
    public const int TOPIC_SIZE_FIELD_SIZE = 2;
    public const int TIMESTAMP_FIELD_SIZE = 8;
    public const int KEY_SIZE_FIELD_SIZE = 4;
    public const int VALUE_SIZE_FIELD_SIZE = 4;
    /// <summary>
    /// The sum of the fields other than the partition key, with topic, key and value empty:
    /// 4+2+2+2+2+8+4+4. The array is sized from it, so it must change together with the writes in
    /// CreateDatagram.
    /// </summary>
    public const int ANY_PARTITION_FIXED_SIZE = 28;
    public const int PARTITION_KEY_FIXED_SIZE = ANY_PARTITION_FIXED_SIZE + PARTITION_KEY_FIELD_SIZE;

    public static int maxTopicSize() => short.MaxValue;

    public static int maxMsgSize() => int.MaxValue;

    /// <summary>Frames a message that may go to any partition of its topic.</summary>
    public static byte[] createAnyPartitionDatagram(string topic, long timestamp, byte[]? key, byte[]? value) =>
        CreateDatagram(partitionKey: null, topic, timestamp, key, value);

    /// <summary>Frames a message whose partition is chosen by <paramref name="partitionKey"/>.</summary>
    public static byte[] createPartitionKeyDatagram(int partitionKey, string topic, long timestamp, byte[]? key, byte[]? value) =>
        CreateDatagram(partitionKey, topic, timestamp, key, value);

    private static byte[] CreateDatagram(int? partitionKey, string topic, long timestamp, ReadOnlySpan<byte> key, ReadOnlySpan<byte> value)
    {
        // Counted in UTF-8 bytes, not characters: é takes two.
        var topicSize = Encoding.UTF8.GetByteCount(topic);
        if (topicSize > maxTopicSize())
            throw new TopicTooLong();
        // A long, so that the sum below cannot wrap around before it is checked.
        long fixedSize = partitionKey is null ? ANY_PARTITION_FIXED_SIZE : PARTITION_KEY_FIXED_SIZE;
        var size = fixedSize + topicSize + key.Length + value.Length;
        if (size > maxMsgSize())
            throw new DatagramTooLarge();

        var datagram = new byte[size];
        var offset = 0;
        // The size counts its own four bytes: a 4-byte topic, no key and a 10-byte value give
        // 28+4+0+10 = 42.
        BinaryPrimitives.WriteInt32BigEndian(Next(SIZE_FIELD_SIZE), (int)size);
        BinaryPrimitives.WriteInt16BigEndian(
            Next(API_KEY_FIELD_SIZE),
            partitionKey is null ? ANY_PARTITION_API_KEY : PARTITION_KEY_API_KEY
        );
        BinaryPrimitives.WriteInt16BigEndian(
            Next(API_VERSION_FIELD_SIZE),
            partitionKey is null ? ANY_PARTITION_API_VERSION : PARTITION_KEY_API_VERSION
        );
        // The flags are zero, but the call is still needed to move the offset past them.
        Next(FLAGS_FIELD_SIZE).Clear();
        if (partitionKey is not null)
            BinaryPrimitives.WriteInt32BigEndian(Next(PARTITION_KEY_FIELD_SIZE), partitionKey.Value);
        BinaryPrimitives.WriteInt16BigEndian(Next(TOPIC_SIZE_FIELD_SIZE), (short)topicSize);
        Encoding.UTF8.GetBytes(topic, Next(topicSize));
        BinaryPrimitives.WriteInt64BigEndian(Next(TIMESTAMP_FIELD_SIZE), timestamp);
        // A null key arrives as an empty span, so it is written as length 0 with no bytes after
        // it.
        BinaryPrimitives.WriteInt32BigEndian(Next(KEY_SIZE_FIELD_SIZE), key.Length);
        key.CopyTo(Next(key.Length));
        BinaryPrimitives.WriteInt32BigEndian(Next(VALUE_SIZE_FIELD_SIZE), value.Length);
        value.CopyTo(Next(value.Length));
        return datagram;

        // Hands out the next bytes and moves on, so the order of the calls is the order of the
        // fields. At offset 4, Next(2) covers bytes 4 and 5.
        Span<byte> Next(int length)
        {
            offset += length;
            return datagram.AsSpan(offset - length, length);
        }
    }

    public sealed class TopicTooLong : Exception;

    public sealed class DatagramTooLarge : Exception;
}
