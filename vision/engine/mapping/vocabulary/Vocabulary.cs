namespace Tarvel.Vision;

/// <summary>A tree that sorts descriptors into visual words: at each node the nearest child is taken, and a leaf is a word.</summary>
/// <param name="nodes">Level by level, the root first.</param>
internal sealed class Vocabulary(Vocabulary.Node[] nodes)
{
    private const string Signature = "VOC1";

    /// <exception cref="InvalidDataException">The bytes are not a vocabulary.</exception>
    public static Vocabulary Read(ReadOnlySpan<byte> bytes)
    {
        var reader = new PackedReader(bytes, Signature, "vocabulary");
        var nodes = reader.ReadArray<Node>();
        reader.Require(nodes.Length > 1);
        var nextChild = 1;
        foreach (var (index, node) in nodes.Index())
        {
            // Each node but the root has one parent, which comes before it. Otherwise a search could take very long, or for ever.
            reader.Require(index < nextChild && (node.ChildCount == 0 || node.FirstChild == nextChild));
            reader.Require(node.ChildCount >= 0 && node.ChildCount <= nodes.Length - nextChild);
            reader.Require(node.Weight >= 0 && float.IsFinite(node.Weight));
            nextChild += node.ChildCount;
        }
        return new Vocabulary(nodes);
    }

    public byte[] ToBytes()
    {
        var writer = new PackedWriter(Signature);
        writer.WriteArray<Node>(nodes);
        return writer.ToBytes();
    }

    public WordHistogram CountWords(Descriptor[] descriptors)
    {
        var words = Array.ConvertAll(descriptors, FindWord);
        var total = Math.Max(words.Sum(word => nodes[word].Weight), float.Epsilon);
        return new WordHistogram(
            words.CountBy(static word => word).ToDictionary(it => it.Key, it => it.Value * nodes[it.Key].Weight / total)
        );
    }

    private int FindWord(Descriptor descriptor)
    {
        var index = 0;
        while (nodes[index] is { ChildCount: > 0 } node)
        {
            var least = int.MaxValue;
            for (var child = node.FirstChild; child < node.FirstChild + node.ChildCount; child++)
            {
                var distance = descriptor.DistanceTo(nodes[child].Centre);
                if (distance >= least)
                    continue;
                least = distance;
                index = child;
            }
        }
        return index;
    }

    /// <param name="Weight">The rarer the word was among the training pictures, the higher.</param>
    /// <param name="PictureCount">How many of the training pictures had it.</param>
    public readonly record struct Node(Descriptor Centre, int FirstChild, int ChildCount, float Weight, int PictureCount);
}
