/// <summary>
/// Feeds mark reads straight into the reader and records the events it raises as text, in order. A
/// fake tracker holds the flag saying whether marks are still needed, which the reader consults and
/// clears. The other tests exercise MarkCode alone, which turns a tag into 64 dots and repairs
/// doubtful ones.
/// </summary>
public class MarkReader2dBehaviourTests : VisionTest
{
    private const TrackingId Tracked = (TrackingId)1;

    private readonly MarkReader2dBehaviour reader = new();
    private readonly List<string> events = [];

    public MarkReader2dBehaviourTests()
    {
        reader.OnMarksRead += (_, _, _, _) => events.Add("marks");
        reader.OnVexilTagRead += (_, _, tag) => events.Add($"tag {tag:X}");
        reader.OnVexilTagFailedRead += (_, _) => events.Add("failed");
    }

    /// <summary>
    /// The tag is the low 48 bits, so 0x00EB060504030201 and 0xFFEB060504030201 both give
    /// 60504030201. Bits that fail the check, such as 1, still raise the marks event before the
    /// failure. A read of 0 counts as empty: it is reported only if marks were needed, and leaves
    /// them needed.
    /// </summary>
    [Theory]
    [InlineData(0x00EB060504030201, true, "marks, tag 60504030201", false)]
    [InlineData(0xFFEB060504030201, true, "marks, tag 60504030201", false)]
    [InlineData(0x0100000000000000, true, "marks, tag 0", false)]
    [InlineData(1, false, "marks, failed", false)]
    [InlineData(0, true, "failed", true)]
    [InlineData(0, false, "", false)]
    public void AReadIsChecked(ulong bits, bool neededMarks, string expected, bool stillNeedsMarks)
    {
        var tracker = FakeTracker.Install();
        StartPipeline(new FakeCamera(), new Tracking2dBehaviour(), reader);
        tracker.NeedsMarks[Tracked] = neededMarks;

        reader.TargetMarksRead(Tracked, null!, Homography.Identity, new MarkReadResult { MarkBits = bits });

        string.Join(", ", events).ShouldBe(expected);
        tracker.NeedsMarks[Tracked].ShouldBe(stillNeedsMarks);
    }

    [Fact]
    public void AnEmptyReadWithoutATrackerRaisesNothing()
    {
        // No tracking component takes part, so the reader has nothing to ask whether marks were
        // needed.
        StartPipeline(new FakeCamera(), reader);
        reader.TargetMarksRead(TrackingId.None, null!, Homography.Identity, new MarkReadResult());
        events.ShouldBeEmpty();
    }

    /// <summary>
    /// Pins the whole code, check bits included, because a card in print cannot follow a change of
    /// Encode.
    /// </summary>
    [Fact]
    public void TheCodeOfPrintedCardsNeverChanges() => MarkCode.Encode(0x060504030201).ShouldBe(0xD5EB060504030201UL);

    [Fact]
    public void DoubtfulDotsAreWorkedOutAndNeverGiveAWrongTag()
    {
        var random = new Random(1);
        for (var i = 0; i < 100_000; i++)
        {
            var code = MarkCode.Encode((ulong)random.NextInt64((long)MarkCode.TagMask));
            // The two dots may coincide, so one or two are doubtful.
            var doubtful = RandomDot() | RandomDot();
            // The mask flips a random subset of the doubtful dots, possibly none, and the code
            // must be recovered exactly.
            MarkCode.Complete(code ^ (doubtful & (ulong)random.NextInt64()), doubtful).ShouldBe(code);

            // One misread dot besides, and a finger that looks like paper, with an edge on both sides.
            var misread = MarkCode.Complete(code ^ RandomDot(), doubtful);
            (misread is null || misread == code).ShouldBeTrue();
            var start = random.Next(64);
            // Eight neighbouring dots are cleared, but only the outer two (0x81) are declared
            // doubtful. The six between are silently wrong, so giving up with null is allowed and
            // another code is not. The rotation wraps past the last bit.
            var underFinger = MarkCode.Complete(code & ~BitOperations.RotateLeft(0xFFUL, start), BitOperations.RotateLeft(0x81UL, start));
            (underFinger is null || underFinger == code).ShouldBeTrue();
        }

        ulong RandomDot() => 1UL << random.Next(64);
    }
}
