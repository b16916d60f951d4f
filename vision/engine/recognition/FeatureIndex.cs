using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>A feature of a frame, and the most similar feature of all targets.</summary>
/// <param name="Weight">Low if another target has a feature that is nearly as similar.</param>
internal readonly record struct FeatureMatch(RecognitionTarget Target, Keypoint InTarget, Keypoint InFrame, float Weight);

/// <summary>
/// Finds similar descriptors among all targets by locality-sensitive hashing. Each table sorts the descriptors by a few
/// of their bits. Two similar descriptors very likely share a bucket in some table, so only those buckets are compared.
/// </summary>
internal sealed class FeatureIndex
{
    private const int TableCount = 24;
    private const int MaxDistance = 64;

    /// <summary>A fuller bucket holds a pattern that every card has, which says nothing and costs time.</summary>
    private const int MaxBucketSize = 150;

    /// <summary>A match gets its full weight when the best of any other target differs in so many more bits.</summary>
    private const float ClearLeadBits = 12;
    private const float MinWeight = 0.1f;

    private readonly Descriptor[] descriptors;
    private readonly (RecognitionTarget Target, int Keypoint)[] owners;
    private readonly Table[] tables = new Table[TableCount];

    public FeatureIndex(RecognitionTarget[] targets)
    {
        TargetCount = targets.Length;
        descriptors = [.. targets.SelectMany(static target => target.Descriptors)];
        owners = [.. targets.SelectMany(static target => target.Keypoints.Select((_, i) => (target, i)))];

        var keyBits = Math.Clamp(BitOperations.Log2((uint)descriptors.Length) - 2, 6, 18);
        var random = new Random(Seed: 1);
        var bits = Enumerable.Range(0, Descriptor.Bits).ToArray();
        for (var i = 0; i < tables.Length; i++)
        {
            random.Shuffle(bits);
            tables[i] = new Table(bits[..keyBits], descriptors);
        }
    }

    public int TargetCount { get; }

    /// <summary>Null if no target has a similar feature.</summary>
    public FeatureMatch? Match(in Feature feature)
    {
        var descriptor = feature.Descriptor;
        var best = -1;
        var bestDistance = Descriptor.Bits;
        var rivalDistance = Descriptor.Bits;
        foreach (var table in tables)
        {
            var bucket = table.BucketOf(descriptor);
            if (bucket.Length > MaxBucketSize)
                continue;
            foreach (var candidate in bucket)
            {
                var distance = descriptor.DistanceTo(descriptors[candidate]);
                if (distance >= rivalDistance)
                    continue;
                if (best >= 0 && owners[candidate].Target != owners[best].Target)
                    rivalDistance = Math.Max(distance, bestDistance);
                if (distance >= bestDistance)
                    continue;
                best = candidate;
                bestDistance = distance;
            }
        }
        if (bestDistance > MaxDistance)
            return null;

        var (target, keypoint) = owners[best];
        var weight = Math.Clamp((rivalDistance - bestDistance) / ClearLeadBits, MinWeight, 1);
        return new FeatureMatch(target, target.Keypoints[keypoint], feature.Keypoint, weight);
    }

    private sealed class Table
    {
        private readonly int[] keyBits;
        private readonly int[] bucketStarts;
        private readonly int[] entries;

        public Table(int[] keyBits, Descriptor[] descriptors)
        {
            this.keyBits = keyBits;
            bucketStarts = new int[(1 << keyBits.Length) + 1];
            entries = new int[descriptors.Length];

            // A counting sort: first each bucket's end, which then moves to its start as the bucket is filled.
            var keys = Array.ConvertAll(descriptors, descriptor => KeyOf(descriptor));
            foreach (var key in keys)
                bucketStarts[key]++;
            for (var key = 1; key < bucketStarts.Length; key++)
                bucketStarts[key] += bucketStarts[key - 1];
            for (var i = 0; i < keys.Length; i++)
                entries[--bucketStarts[keys[i]]] = i;
        }

        public ReadOnlySpan<int> BucketOf(in Descriptor descriptor)
        {
            var key = KeyOf(descriptor);
            return entries.AsSpan(bucketStarts[key]..bucketStarts[key + 1]);
        }

        private int KeyOf(in Descriptor descriptor)
        {
            var bytes = MemoryMarshal.AsBytes(new ReadOnlySpan<Descriptor>(in descriptor));
            var key = 0;
            foreach (var bit in keyBits)
                key = (key << 1) | ((bytes[bit >> 3] >> (bit & 7)) & 1);
            return key;
        }
    }
}
