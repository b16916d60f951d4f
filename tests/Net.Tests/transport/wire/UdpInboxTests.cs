using System.Runtime.CompilerServices;

public sealed class UdpInboxTests
{
    [Theory]
    [InlineData(30_000, 32, 10_000)]
    [InlineData(10, 2 * ConnectionConfig.MaxPacketSize, 0)]
    public void ThePoolKeepsOnlySomeOfAFloodsBuffers(int count, int bytes, int maxKept)
    {
        var inbox = new UdpInbox();
        var buffers = ReturnBuffers(inbox, count, bytes);

        GC.Collect();
        buffers.Count(buffer => buffer.IsAlive).ShouldBeLessThanOrEqualTo(maxKept);
        GC.KeepAlive(inbox);
    }

    // A method of its own, so that no local variable of the test keeps a buffer alive.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> ReturnBuffers(UdpInbox inbox, int count, int bytes)
    {
        var buffers = new List<WeakReference>();
        for (var i = 0; i < count; i++)
        {
            var buffer = new byte[bytes];
            buffers.Add(new WeakReference(buffer));
            inbox.Return(buffer);
        }
        inbox.TakeAll();
        return buffers;
    }
}
