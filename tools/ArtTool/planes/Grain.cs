using System.Runtime.Intrinsics;

namespace Art;

public static class Grain
{
    /// <summary>Noise smeared along a field of directions: fur, feathers, folds. From -1 to 1, with a mean of 0 over the shape.</summary>
    public static Plane Along(Plane alongX, Plane alongY, int length, float fineness, Plane shape, int seed)
    {
        var noise = shape.Like();
        for (var y = 0; y < shape.Height; y++)
        {
            for (var x = 0; x < shape.Width; x += 8)
                noise.Write(noise.At(x, y), Noise.Hash(Whole(Steps + x), Vector256.Create(y), seed));
        }
        noise = noise.Blurred(fineness);

        var grain = shape.Like();
        var sums = new (double Sum, double Squares, int Count)[shape.Height];
        for (var y = 0; y < shape.Height; y++)
        {
            for (var x = 0; x < shape.Width; x++)
            {
                var start = shape.At(x, y);
                if (shape[start] < 0.01f)
                    continue;
                float sum = 0;
                var count = 0;
                for (var way = -1; way <= 1; way += 2)
                {
                    float px = x + 0.5f;
                    float py = y + 0.5f;
                    for (var i = 0; i < length; i++)
                    {
                        if (px < 0 || py < 0 || px >= shape.Width || py >= shape.Height)
                            break;
                        var at = shape.At((int)px, (int)py);
                        sum += noise[at];
                        count++;
                        px += alongX[at] * way;
                        py += alongY[at] * way;
                    }
                }
                var value = sum / count;
                grain[start] = value;
                ref var row = ref sums[y];
                row = (row.Sum + value, row.Squares + value * value, row.Count + 1);
            }
        }
        var total = Math.Max(1, sums.Sum(row => row.Count));
        var mean = sums.Sum(row => row.Sum) / total;
        var spread = Math.Sqrt(Math.Max(1e-12, sums.Sum(row => row.Squares) / total - mean * mean));
        grain.ForEach(at =>
            grain.Write(
                at,
                Pick(shape.Read(at) < 0.01f, Wide.Zero, Clamp((grain.Read(at) - (float)mean) * (float)(1 / spread / 2.2), -1, 1))
            )
        );
        return grain;
    }
}
