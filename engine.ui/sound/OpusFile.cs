using System.Buffers.Binary;
using Concentus;

namespace Engine.UI;

/// <summary>
/// An Ogg file with one Opus stream, the kind that every player opens. Opus keeps its exact length, so a loop has no gap.
/// </summary>
public sealed class OpusFile
{
    private const int PageHeader = 27, LongestPacket = 5760;
    private readonly List<ReadOnlyMemory<byte>> packets = [];
    private int preSkip;

    private OpusFile() { }

    public int Channels { get; private set; }

    public int Frames { get; private set; }

    public static OpusFile Parse(byte[] bytes)
    {
        var file = new OpusFile();
        var lastGranule = file.ReadPages(bytes);
        if (file.packets.Count < 2 || !file.packets[0].Span.StartsWith("OpusHead"u8) || file.packets[0].Length < 19)
            throw new InvalidDataException("not an Opus file");
        var head = file.packets[0].Span;
        file.Channels = head[9] is 1 or 2 ? head[9] : throw new InvalidDataException($"{head[9]} channels");
        file.preSkip = BinaryPrimitives.ReadUInt16LittleEndian(head[10..]);
        file.packets.RemoveRange(0, 2);
        // No more than the packets can hold, whatever the last page claims.
        file.Frames = (int)Math.Clamp(lastGranule - file.preSkip, 0, (long)file.packets.Count * LongestPacket);
        return file;
    }

    /// <summary>Fills the interleaved samples and tells after each packet how many frames are there.</summary>
    public void Decode(Span<short> samples, Action<int> progress)
    {
        var decoder = OpusCodecFactory.CreateDecoder(Mixer.SampleRate, Channels);
        var packetSamples = new short[LongestPacket * Channels];
        var position = -preSkip;
        foreach (var packet in packets)
        {
            var count = decoder.Decode(packet.Span, packetSamples, LongestPacket);
            var from = Math.Clamp(-position, 0, count);
            var to = Math.Clamp(Frames - position, from, count);
            if (to > from) packetSamples.AsSpan(from * Channels, (to - from) * Channels).CopyTo(samples[((position + from) * Channels)..]);
            position += count;
            progress(Math.Clamp(position, 0, Frames));
        }
    }

    private long ReadPages(byte[] bytes)
    {
        long granule = 0;
        var unfinished = ReadOnlyMemory<byte>.Empty;
        for (var at = 0; at < bytes.Length;)
        {
            if (bytes.Length - at < PageHeader || !bytes.AsSpan(at).StartsWith("OggS"u8)) throw new InvalidDataException("a damaged page");
            var segments = bytes[at + PageHeader - 1];
            var body = at + PageHeader + segments;
            if (body > bytes.Length) throw new InvalidDataException("a page that is cut off");
            var ended = BinaryPrimitives.ReadInt64LittleEndian(bytes.AsSpan(at + 6));
            if (ended >= 0) granule = ended;
            var start = body;
            for (var i = 0; i < segments; i++)
            {
                var length = bytes[at + PageHeader + i];
                body += length;
                if (body > bytes.Length) throw new InvalidDataException("a page that is cut off");
                // A packet ends with its first segment below 255 bytes; a long one goes on in the next page.
                if (length == 255 && i < segments - 1) continue;
                var part = bytes.AsMemory(start, body - start);
                start = body;
                unfinished = unfinished.IsEmpty ? part : (byte[])[.. unfinished.Span, .. part.Span];
                if (length == 255) continue;
                packets.Add(unfinished);
                unfinished = ReadOnlyMemory<byte>.Empty;
            }
            at = body;
        }
        return granule;
    }
}
