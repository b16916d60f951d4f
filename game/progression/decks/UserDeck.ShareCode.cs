using System.Buffers.Binary;

/// <content>The share code: Base64 of 32-bit integers. First the hero's id, then each card's id with its copies in the top two bits.</content>
public sealed partial class UserDeck
{
    private const int CopiesShift = 30;
    private const int MaxCopiesPerInteger = 3;
    private const int IdMask = (1 << CopiesShift) - 1;
    private const int HighestId = 0x1FFFFFFF;

    /// <summary>Creates a deck from a pasted code, named after its hero. Null if the code holds no card.</summary>
    public static UserDeck? FromBase64EncodeString(string? code)
    {
        var deck = Empty();
        deck.DeckContentsFromBase64(code);
        if (deck.NumCards == 0)
            return null;
        deck.FrontFacingName = deck.HasHero ? deck.Hero.frontFacingName : "Imported Deck";
        return deck;
    }

    public string DeckContentsToBase64()
    {
        List<int> numbers = [Hero?.id ?? 0];
        foreach (var (id, copies) in cards.CountBy(static card => card.id).OrderBy(static pair => pair.Key))
        {
            if (id > HighestId)
                throw new InvalidOperationException($"The card id {id} is too high for a share code");
            for (var left = copies; left > 0; left -= MaxCopiesPerInteger)
                numbers.Add(id | (Math.Min(left, MaxCopiesPerInteger) << CopiesShift));
        }
        var bytes = new byte[numbers.Count * sizeof(int)];
        for (var i = 0; i < numbers.Count; i++)
            BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(i * sizeof(int)), numbers[i]);
        return Convert.ToBase64String(bytes);
    }

    /// <summary>Never fails. A damaged code leaves the cards as they were, but still sets the hero if it got that far.</summary>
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
