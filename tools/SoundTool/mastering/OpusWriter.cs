/*
 * Encodes the track in packets of fixed length and wraps them in Ogg pages built by the nested
 * Stream. Two header packets come first, each on its own page, then the audio. Add collects
 * packets for the current page, and EndPage seals it with its position and checksum and empties
 * the buffers, so packets must be added before the page that carries them is ended. The header's
 * skip and the last page's position together trim the decoded sound to the track's length.
 */
using System.Buffers.Binary;
using Concentus;
using Concentus.Enums;

namespace Sounds;

/// <summary>Writes a track as an Ogg file with one Opus stream, of exactly the track's length.</summary>
public static class OpusWriter
{
    private const int Channels = 2;
    private const int BitsPerSecond = 96_000;
    private const int PacketFrames = 960;
    private const int LongestPacket = 1275 * 3;
    private const int PageHeader = 27;
    /// <summary>
    /// A page holds at most 255 length entries, as their count is one byte. A packet of 3825 bytes
    /// takes 16, so a page that had 200 before it ends with 216.
    /// </summary>
    private const int FullPage = 200;

    /// <param name="loops">
    /// The coder hears the end of the track before its start and the start again after its end, so both sides of the
    /// seam are coded as the middle of a sound and meet without a step.
    /// </param>
    public static byte[] Write(Track track, bool loops)
    {
        var encoder = OpusCodecFactory.CreateEncoder(Wave.Rate, Channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = BitsPerSecond;
        encoder.UseVBR = true;
        encoder.Complexity = 10;
        encoder.SignalType = OpusSignal.OPUS_SIGNAL_MUSIC;
        encoder.MaxBandwidth = OpusBandwidth.OPUS_BANDWIDTH_FULLBAND;

        var lead = loops ? 4 * PacketFrames : 0;
        // The decoder drops this many frames: the lead, plus the delay of the coder itself. Both
        // count in the page positions.
        var skip = lead + encoder.Lookahead;
        var end = skip + track.Length;
        var stream = new Stream();
        stream.Add(Head(skip));
        stream.EndPage(0);
        stream.Add([.. "OpusTags"u8, 0, 0, 0, 0, 0, 0, 0, 0]);
        stream.EndPage(0);

        var samples = new float[PacketFrames * Channels];
        var packet = new byte[LongestPacket];
        // Running to end rather than to the track's length feeds the coder enough extra input to
        // push the last frames through its delay.
        for (var start = 0; start < end; start += PacketFrames)
        {
            for (var i = 0; i < PacketFrames; i++)
            {
                var at = start + i - lead;
                // Adding the length first keeps the index positive for the lead, since % keeps the
                // sign in C#: -1 becomes the last frame.
                if (loops)
                    at = (at + track.Length) % track.Length;
                (samples[2 * i], samples[2 * i + 1]) = at >= 0 && at < track.Length ? (track.Left[at], track.Right[at]) : default;
            }
            var length = encoder.Encode(samples, PacketFrames, packet, packet.Length);
            stream.Add(packet.AsSpan(0, length));
            var isLast = start + PacketFrames >= end;
            // The last position is end, not the packet's end, so the decoder cuts the padding.
            // With skip 4000 and 48000 frames, end is 52000 while the packets reach 52800.
            if (isLast || stream.IsFull)
                stream.EndPage(isLast ? end : start + PacketFrames, isLast);
        }
        return stream.ToArray();
    }

    private static byte[] Head(int skip)
    {
        // The zeros from offset 10 reserve the skip, the rate, the output gain and the channel
        // mapping; the first two are filled in below.
        byte[] head = [.. "OpusHead"u8, 1, Channels, 0, 0, 0, 0, 0, 0, 0, 0, 0];
        BinaryPrimitives.WriteUInt16LittleEndian(head.AsSpan(10), (ushort)skip);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(12), Wave.Rate);
        return head;
    }

    private sealed class Stream
    {
        private readonly List<byte> bytes = [];
        private readonly List<byte> lengths = [];
        private readonly List<byte> body = [];
        private int pages;

        public bool IsFull => lengths.Count > FullPage;

        public void Add(ReadOnlySpan<byte> packet)
        {
            // A length below 255 marks a packet's end, so 600 bytes give 255, 255, 90, and 510
            // give 255, 255, 0. Without that final 0 the next packet would be joined on.
            for (var left = packet.Length; ; left -= 255)
            {
                lengths.Add((byte)Math.Min(left, 255));
                if (left < 255)
                    break;
            }
            foreach (var value in packet)
                body.Add(value);
        }

        public void EndPage(long granule, bool isLast = false)
        {
            var header = new byte[PageHeader];
            "OggS"u8.CopyTo(header);
            // Bit 2 marks the first page of the stream and bit 4 the last.
            header[5] = (byte)((pages == 0 ? 2 : 0) | (isLast ? 4 : 0));
            BinaryPrimitives.WriteInt64LittleEndian(header.AsSpan(6), granule);
            header[14] = 1; // the stream's number, the only one of the file
            BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(18), pages++);
            header[26] = (byte)lengths.Count;
            byte[] page = [.. header, .. lengths, .. body];
            // The checksum covers the whole page with its own field still zero, so it must be
            // written last.
            BinaryPrimitives.WriteUInt32LittleEndian(page.AsSpan(22), Checksum(page));
            bytes.AddRange(page);
            lengths.Clear();
            body.Clear();
        }

        public byte[] ToArray() => [.. bytes];

        /// <summary>
        /// Ogg's CRC-32 takes the highest bit first, starts at 0 and has no final inversion, so the
        /// usual zip CRC-32 would not match.
        /// </summary>
        private static uint Checksum(byte[] page)
        {
            uint sum = 0;
            foreach (var value in page)
            {
                sum ^= (uint)value << 24;
                for (var bit = 0; bit < 8; bit++)
                    sum = (sum & 0x80000000) != 0 ? sum << 1 ^ 0x04c11db7 : sum << 1;
            }
            return sum;
        }
    }
}
