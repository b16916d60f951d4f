using System.Buffers.Binary;

/// <summary>
/// A deck's cards as a text that players hand around: the hero's number, then each card's with its copies in the two
/// highest bits.
/// </summary>
public sealed partial class UserDeck
{
    private const int CopiesShift = 30;
    private const int IdMask = (1 << CopiesShift) - 1;
    private const int HighestId = 0x1FFFFFFF;

    public string DeckContentsToBase64()
    {
        List<int> numbers = [Hero?.id ?? 0];
        foreach (var copies in cards.GroupBy(static card => card.id).OrderBy(static copies => copies.Key))
        {
            if (copies.Key > HighestId)
                throw new InvalidOperationException($"{copies.First()} has the number {copies.Key}, which is too high to be shared");
            if (copies.Count() > MaxActionCopies)
                throw new InvalidOperationException(
                    $"There are {copies.Count()} copies of {copies.First()}: a shared deck holds at most {MaxActionCopies}"
                );
            numbers.Add(copies.Key | copies.Count() << CopiesShift);
        }
        var bytes = new byte[numbers.Count * sizeof(int)];
        for (var i = 0; i < numbers.Count; i++)
            BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(i * sizeof(int)), numbers[i]);
        return Convert.ToBase64String(bytes);
    }

    /// <summary>Reads quietly: of a code that is no good only the hero comes through, if it names one.</summary>
    public void DeckContentsFromBase64(string? code)
    {
        var bytes = new byte[(code?.Length ?? 0) / 4 * 3];
        if (!Convert.TryFromBase64String(code ?? "", bytes, out var length) || length < sizeof(int))
            return;
        Hero = CardsAsset.FindCard(BinaryPrimitives.ReadInt32LittleEndian(bytes))!;
        var read = new List<CardAsset>();
        for (var i = sizeof(int); i < length; i += sizeof(int))
        {
            if (length - i < sizeof(int))
                return;
            var number = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(i));
            if (CardsAsset.FindCard(number & IdMask) is not { } card)
                return;
            read.AddRange(Enumerable.Repeat(card, number >>> CopiesShift));
        }
        cards.Clear();
        cards.AddRange(read);
    }
}
