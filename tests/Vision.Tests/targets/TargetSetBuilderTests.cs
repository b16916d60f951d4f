/*
 * Checks that TargetSetBuilder gives a face its old bytes when it differs only invisibly from an
 * earlier target. The sets of a first build are loaded back into targets by name, and a later
 * build receives these as its earlier targets.
 */
using SkiaSharp;
using VisionTool;

public class TargetSetBuilderTests
{
    /// <summary>Another graphics driver shades the faces slightly differently.</summary>
    [Fact]
    public void AFaceThatLooksTheSameKeepsItsBytes()
    {
        PrintableCard[] cards = [new("a", "first", "", Card: null), new("b", "second", "", Card: null)];
        var before = Build(TestCards.Faces[0], TestCards.Faces[1]);
        var earlier = new Dictionary<string, Target2d>();
        foreach (var set in before)
            new Target2dSet(target => earlier[target.Name] = target, _ => { }, _ => { }).LoadFromVexilVConfig(new MemoryStream(set));

        // Without the earlier targets even the faint shade changes the bytes, so the equality
        // below can only come from passing them.
        Build(Shade(TestCards.Faces[0]), TestCards.Faces[1])[0].SequenceEqual(before[0]).ShouldBeFalse();
        var after = Build(Shade(TestCards.Faces[0]), TestCards.Faces[2], earlier);
        after[0].SequenceEqual(before[0]).ShouldBeTrue();
        after[1].SequenceEqual(before[1]).ShouldBeFalse();

        List<byte[]> Build(SKImage a, SKImage b, Dictionary<string, Target2d>? earlier = null) =>
            [.. TargetSetBuilder.Build(cards, new Dictionary<string, SKImage> { ["a"] = a, ["b"] = b }, earlier).Select(set => set.Bytes!)];
    }

    private static SKImage Shade(SKImage face)
    {
        var shaded = new RgbaImage(face.Width, face.Height);
        shaded.Draw(canvas =>
        {
            canvas.DrawImage(face, 0, 0, SKSamplingOptions.Default);
            // Alpha 2 of 255 darkens white only from 255 to about 253.
            using var paint = new SKPaint { Color = SKColors.Black.WithAlpha(2) };
            canvas.DrawRect(100, 100, 150, 150, paint);
        });
        return shaded.ToSkia();
    }
}
