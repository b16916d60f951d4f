/*
 * Decodes a binary target database in one forward pass: version, set id, owner and time, then mark
 * layouts, marks and targets, as far as the version has them. Items go to the callbacks while
 * reading is still under way, so a caller that wants all or nothing must collect them until
 * LoadFromVexilVConfig returns, as Target2dManager does. Fields have no markers, so the order of
 * the reads is the file format. Lengths and indexes are checked as they are read, and bad ones end
 * the load with an exception.
 */
using System.Text;
using Tarvel.Vision;

namespace Tarvel;

public delegate void ReadTargetDelegate(Target2d target);

public delegate void ReadMarkLayoutDelegate(MarkLayout2d markLayout);

public delegate void ReadMarkDelegate(Mark2d mark);

/// <summary>
/// Reads one .vexilvdb file (docs/vision.md has its layout). It keeps no targets: they go to the callbacks as they are read.
/// </summary>
public sealed class Target2dSet(ReadTargetDelegate onReadTarget, ReadMarkLayoutDelegate onReadMarkLayout, ReadMarkDelegate onReadMark)
{
    public const int MAX_SUPPORTED_ENCODING_VERSION = 3;
    public const string FileExtension = ".vexilvdb";
    /// <summary>
    /// At 10000 pixels to the metre and 100 to the unit, a picture 500 pixels wide is 0.05 metres
    /// or 5 units wide.
    /// </summary>
    public const float TargetPixelsPerMetre = 10000;
    public const float TargetPixelsPerInGameUnit = 100;

    public string Id { get; private set; } = "";

    /// <summary>Null for a file of version 1.</summary>
    public string? DatabaseOwner { get; private set; }

    /// <summary>
    /// Stays at the Unix epoch for a version 1 file, which stores no time.
    /// </summary>
    public DateTime LastModifiedTime { get; private set; } = DateTime.UnixEpoch;

    /// <summary>Reads a short string: one byte of length, then UTF-8.</summary>
    public static string ReadString(BinaryReader reader) => Encoding.UTF8.GetString(ReadBytes(reader, reader.ReadByte()));

    /// <param name="stream">Must know its length. It is closed at the end.</param>
    /// <exception cref="VexilVException">The version is too new.</exception>
    /// <exception cref="EndOfStreamException">The file ends early.</exception>
    /// <exception cref="InvalidDataException">A length, an index or the time is out of range.</exception>
    public void LoadFromVexilVConfig(Stream stream)
    {
        using var reader = new BinaryReader(stream);
        var version = reader.ReadInt32();
        if (version > MAX_SUPPORTED_ENCODING_VERSION)
            throw new VexilVException($"Unsupported vexilvdb version: {version}");
        Id = ReadString(reader);
        if (version >= 2)
        {
            DatabaseOwner = ReadString(reader);
            LastModifiedTime = ReadTime(reader);
        }

        // Layouts and marks come before the targets because targets refer to them by index.
        var hasMarks = version >= 3;
        var layouts = hasMarks ? ReadList(reader, ReadMarkLayout, onReadMarkLayout.Invoke) : [];
        var marks = hasMarks ? ReadList(reader, ReadMark, onReadMark.Invoke) : [];
        for (var remaining = CheckLength(reader.ReadInt16()); remaining > 0; remaining--)
        {
            var target = ReadTarget(reader);
            // The version is tested first: older files have no such flag, and reading one would
            // shift every later field. The arguments are evaluated from left to right, which is
            // their order in the file: layout, mark, scale.
            if (hasMarks && reader.ReadBoolean())
                target.MarkReaderTargetData = new MarkReaderTargetData(Pick(reader, layouts), Pick(reader, marks), reader.ReadSingle());
            onReadTarget(target);
        }
    }

    /// <summary>Fills the set from a card-data batch. The targets arrive in later frames.</summary>
    public void LoadFromVexilTagConfig(string directory) =>
        VexilTagAdapter.loadBatch(directory, onReadTarget, TargetPixelsPerMetre, TargetPixelsPerInGameUnit);

    private static List<T> ReadList<T>(BinaryReader reader, Func<BinaryReader, T> read, Action<T> onRead)
    {
        var list = new List<T>();
        for (var remaining = CheckLength(reader.ReadInt16()); remaining > 0; remaining--)
        {
            // Kept in file order as well as reported, because Pick looks items up by position.
            list.Add(read(reader));
            onRead(list[^1]);
        }
        return list;
    }

    private MarkLayout2d ReadMarkLayout(BinaryReader reader)
    {
        var name = ReadPrefixedString(reader);
        // A 16-bit count is at most 32767, so this allocation stays small even if the count is
        // damaged. Each point then takes three floats: x, y and angle.
        var points = new Vector2[CheckLength(reader.ReadInt16())];
        var angles = new float[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            points[i] = new Vector2(reader.ReadSingle(), reader.ReadSingle());
            angles[i] = reader.ReadSingle();
        }
        return new MarkLayout2d(this, name, points, angles);
    }

    private Mark2d ReadMark(BinaryReader reader)
    {
        var name = ReadPrefixedString(reader);
        var presentImage = ReadBytes(reader, reader.ReadInt16());
        var absentImage = ReadBytes(reader, reader.ReadInt16());
        return new Mark2d(this, name, presentImage, absentImage);
    }

    private Target2d ReadTarget(BinaryReader reader)
    {
        // Initialisers run in the order written, so these lines must stay in file order. The count
        // is not stored; its 0 only satisfies the required member until it is worked out below.
        var target = new Target2d
        {
            Target2dSet = this,
            Name = ReadString(reader),
            PixelWidth = reader.ReadInt32(),
            PixelHeight = reader.ReadInt32(),
            RealWorldWidth = reader.ReadSingle(),
            RealWorldHeight = reader.ReadSingle(),
            InGameWidth = reader.ReadSingle(),
            InGameHeight = reader.ReadSingle(),
            BriskKeypoints = ReadBytes(reader, reader.ReadInt32()),
            BriskDescriptors = ReadBytes(reader, reader.ReadInt32()),
            LowResImageData = reader.ReadBoolean() ? ReadBytes(reader, reader.ReadInt16()) : [],
            BriskKeypointCount = 0,
        };
        target.BriskKeypointCount = target.BriskKeypoints.Length / TargetFormat.KeypointBytes;
        return target;
    }

    /// <summary>
    /// Indexes count from 0: with two marks, 0 and 1 are valid, while 2 and -1 throw.
    /// </summary>
    private static T Pick<T>(BinaryReader reader, List<T> list)
    {
        var index = reader.ReadInt16();
        return index >= 0 && index < list.Count ? list[index] : throw new InvalidDataException($"There is no {typeof(T).Name} {index}");
    }

    private static DateTime ReadTime(BinaryReader reader)
    {
        var milliseconds = reader.ReadInt64();
        // Checked here because FromUnixTimeMilliseconds would throw an
        // ArgumentOutOfRangeException, which Target2dManager does not catch, so one bad set would
        // stop the load instead of being refused.
        if (
            milliseconds < DateTimeOffset.MinValue.ToUnixTimeMilliseconds()
            || milliseconds > DateTimeOffset.MaxValue.ToUnixTimeMilliseconds()
        )
            throw new InvalidDataException($"{milliseconds} is not a valid time");
        return DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).UtcDateTime;
    }

    /// <summary>
    /// Unlike ReadString, this takes lengths above 255: seven bits a byte, lowest first, so 300 is
    /// stored as the bytes AC 02.
    /// </summary>
    private static string ReadPrefixedString(BinaryReader reader) =>
        Encoding.UTF8.GetString(ReadBytes(reader, reader.Read7BitEncodedInt()));

    // Checked before anything is allocated: a damaged length can ask for two gigabytes.
    private static byte[] ReadBytes(BinaryReader reader, int length)
    {
        var remaining = reader.BaseStream.Length - reader.BaseStream.Position;
        // A negative length is thrown out first. With 20 bytes left, a length of 50 throws;
        // BinaryReader.ReadBytes alone would return a shorter array without complaint.
        if (CheckLength(length) > remaining)
            throw new EndOfStreamException($"A field of {length} bytes does not fit into the {remaining} that are left");
        return reader.ReadBytes(length);
    }

    /// <summary>
    /// Returns the length, so that a check fits inside an expression. Zero is valid and means an
    /// empty field or list.
    /// </summary>
    private static int CheckLength(int length) => length >= 0 ? length : throw new InvalidDataException($"{length} is not a valid length");
}
