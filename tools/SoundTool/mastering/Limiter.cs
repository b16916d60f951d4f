namespace Sounds;

/// <summary>A look-ahead limiter. It lowers the gain before a peak, so that peaks stay below a ceiling without distortion.</summary>
public static class Limiter
{
    public static Track Limited(this Track track, double ceiling)
    {
        var ahead = Wave.Samples(0.004);
        var wanted = new double[track.Length + 2 * ahead];
        Array.Fill(wanted, 1);
        for (var i = 0; i < track.Length; i++)
            wanted[i + ahead] = Math.Min(1, ceiling / Math.Max(Math.Abs(track.Left[i]), Math.Abs(track.Right[i])));

        // Take the minimum gain in a window, then average it. The result is smooth, and low enough at the peak itself.
        var lowest = new double[track.Length + ahead];
        var queue = new LinkedList<int>();
        for (var i = 0; i < wanted.Length; i++)
        {
            while (queue.Last is { } last && wanted[last.Value] >= wanted[i])
                queue.RemoveLast();
            queue.AddLast(i);
            if (queue.First!.Value < i - ahead)
                queue.RemoveFirst();
            if (i >= ahead)
                lowest[i - ahead] = wanted[queue.First!.Value];
        }
        double sum = 0;
        for (var i = 0; i < lowest.Length; i++)
        {
            sum += lowest[i] - (i > ahead ? lowest[i - ahead - 1] : 0);
            if (i < ahead)
                continue;
            var gain = (float)(sum / (ahead + 1));
            track.Left[i - ahead] *= gain;
            track.Right[i - ahead] *= gain;
        }
        return track;
    }
}
