public class PacketsTests
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(1024, 1)]
    [InlineData(1025, 2)]
    [InlineData(2047, 2)]
    [InlineData(2048, 3)]
    [InlineData(131072, 129)]
    public void AMessageArrivesUnchanged(int length, int packets)
    {
        var message = new byte[length];
        new Random(1).NextBytes(message);
        message[0] = 20;
        var joiner = new Packets.Joiner();
        var count = 0;
        (byte[] Data, int Size)? joined = null;
        foreach (var packet in new Packets.Splitter(message, new byte[1024]))
        {
            joined.ShouldBeNull();
            packet.Length.ShouldBeLessThanOrEqualTo(1024);
            joined = joiner.Add(packet.ToArray(), packet.Length);
            count++;
        }
        count.ShouldBe(packets);
        count.ShouldBeLessThanOrEqualTo(Packets.Count(length));
        joined!.Value.Data.AsSpan(0, joined.Value.Size).SequenceEqual(message).ShouldBeTrue();
        message[0].ShouldBe((byte)20);
    }

    [Fact]
    public void AMessageThatIsTooLargeIsDroppedAndTheNextOneArrives()
    {
        using var world = new World();
        using var _ = world.Enter();
        var joiner = new Packets.Joiner();
        foreach (var packet in new Packets.Splitter(new byte[131073], new byte[1024]))
            joiner.Add(packet.ToArray(), packet.Length).ShouldBeNull();
        joiner.Add([7], 1)!.Value.Size.ShouldBe(1);
    }
}
