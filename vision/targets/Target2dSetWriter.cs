/*
 * Serialises a list of targets into one byte array: a header, a table of layouts, a table of
 * marks, then the targets. A target refers to its layout and mark by index, so both tables are
 * collected first and written ahead of the targets. The sequence and width of the writes are the
 * format itself, with no tags or padding between fields, so a change here needs the same change in
 * the reader.
 */
using System.Text;

namespace Tarvel;

/// <summary>Writes the newest version of the files that <see cref="Target2dSet"/> reads.</summary>
public static class Target2dSetWriter
{
    /// <exception cref="OverflowException">A name, an image or a list is too long for its length field.</exception>
    public static byte[] Write(string id, string databaseOwner, DateTimeOffset lastModified, IReadOnlyList<Target2d> targets)
    {
        var markData = targets.Select(static target => target.MarkReaderTargetData).OfType<MarkReaderTargetData>().ToList();
        // Distinct and the later IndexOf use the same default equality, so each lookup finds its
        // entry. Layouts A, B, A give the table A, B, and the third target gets index 0.
        var layouts = markData.Select(static data => data.MarkLayout2d).Distinct().ToList();
        var marks = markData.Select(static data => data.Mark2d).Distinct().ToList();

        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Target2dSet.MAX_SUPPORTED_ENCODING_VERSION);
        WriteShortString(writer, id);
        WriteShortString(writer, databaseOwner);
        writer.Write(lastModified.ToUnixTimeMilliseconds());

        writer.Write(checked((short)layouts.Count));
        foreach (var layout in layouts)
            WriteLayout(writer, layout);

        writer.Write(checked((short)marks.Count));
        foreach (var mark in marks)
        {
            // This overload puts its own variable-length prefix before the text, unlike the single
            // length byte of WriteShortString.
            writer.Write(mark.Name);
            WriteImage(writer, mark.PresentDetectionImage!);
            WriteImage(writer, mark.AbsentDetectionImage!);
        }

        writer.Write(checked((short)targets.Count));
        foreach (var target in targets)
        {
            WriteTarget(writer, target);
            writer.Write(target.MarkReaderTargetData is not null);
            // The pattern does not match null, so for a target without mark data the false flag is
            // the last thing written.
            if (target.MarkReaderTargetData is not var (layout, mark, scale))
                continue;
            // The checked count above is at most 32767, so an index fits without another check.
            writer.Write((short)layouts.IndexOf(layout));
            writer.Write((short)marks.IndexOf(mark));
            writer.Write(scale);
        }
        return stream.ToArray();
    }

    private static void WriteLayout(BinaryWriter writer, MarkLayout2d layout)
    {
        writer.Write(layout.Name);
        writer.Write(checked((short)layout.UnscaledMarkPoints!.Length));
        foreach (var (point, angle) in layout.UnscaledMarkPoints.Zip(layout.MarkAngles!))
        {
            writer.Write(point.X);
            writer.Write(point.Y);
            writer.Write(angle);
        }
    }

    private static void WriteTarget(BinaryWriter writer, Target2d target)
    {
        WriteShortString(writer, target.Name);
        writer.Write(target.PixelWidth);
        writer.Write(target.PixelHeight);
        writer.Write(target.RealWorldWidth);
        writer.Write(target.RealWorldHeight);
        writer.Write(target.InGameWidth);
        writer.Write(target.InGameHeight);
        writer.Write(target.BriskKeypoints!.Length);
        writer.Write(target.BriskKeypoints);
        writer.Write(target.BriskDescriptors!.Length);
        writer.Write(target.BriskDescriptors);
        // Null and empty images both become false, with no length after the flag.
        writer.Write(target.LowResImageData is { Length: > 0 });
        if (target.LowResImageData is { Length: > 0 } image)
            WriteImage(writer, image);
    }

    private static void WriteImage(BinaryWriter writer, byte[] image)
    {
        writer.Write(checked((short)image.Length));
        writer.Write(image);
    }

    private static void WriteShortString(BinaryWriter writer, string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        // The limit is 255 UTF-8 bytes, not characters: 128 times "é" is 256 bytes and overflows.
        writer.Write(checked((byte)bytes.Length));
        writer.Write(bytes);
    }
}
