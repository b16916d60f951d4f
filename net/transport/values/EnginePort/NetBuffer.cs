namespace Tarvel.EnginePort;

/// <summary>The bytes that a writer has written, in an array that grows and is kept when the writer is used again.</summary>
internal sealed class NetBuffer
{
    private const int k_InitialSize = 64;
    private const float k_GrowthFactor = 1.5f;
    private const int k_BufferSizeWarning = 128 * 1024 * 1024;

    private byte[] m_Buffer = new byte[k_InitialSize];
    private int m_Pos;

    public int Position => m_Pos;

    public int Capacity => m_Buffer.Length;

    public void SeekZero() => m_Pos = 0;

    public byte[] AsArray() => m_Buffer;

    public Span<byte> AsSpan() => m_Buffer.AsSpan(0, m_Pos);

    /// <summary>Advances by a number of bytes and returns them for writing.</summary>
    public Span<byte> Take(int count)
    {
        if (m_Pos + count >= m_Buffer.Length)
            Grow(count);
        m_Pos += count;
        return m_Buffer.AsSpan(m_Pos - count, count);
    }

    private void Grow(int count)
    {
        var capacity = Next(m_Buffer.Length);
        while (m_Pos + count >= capacity)
        {
            capacity = Next(capacity);
            if (capacity > k_BufferSizeWarning)
                World.Current.Log.Write(LogType.Warning, $"NetworkBuffer size is {capacity} bytes!");
        }
        Array.Resize(ref m_Buffer, capacity);
    }

    private static int Next(int capacity) => checked((int)MathF.Ceiling(capacity * k_GrowthFactor));
}
