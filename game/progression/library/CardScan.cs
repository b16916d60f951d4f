using Tarvel.Infrastructure;

/// <summary>The server's answer to a scanned tag. It does not say who else owns or owned the card.</summary>
public sealed class CardScan : NetworkSerialisable
{
    public TagClaimResult Result { get; set; }

    /// <summary>The definition of an ordinary card, or 0.</summary>
    public int CardId { get; set; }

    /// <summary>The experience of an ordinary card.</summary>
    public int Xp { get; set; }

    /// <summary>The product code of a tribute card, or empty.</summary>
    public string Sku { get; set; } = "";

    /// <summary>The number of players who have scanned a tribute card.</summary>
    public int ScanCount { get; set; }

    /// <summary>Whether another player owned the card when it was scanned. An ordinary card has then changed hands.</summary>
    public bool HadOtherOwner { get; set; }

    public bool IsAccepted => IsNew || Result is TagClaimResult.AlreadyOwned or TagClaimResult.AlreadyScanned;

    /// <summary>Whether the scan gave the player the card, or counted for them for the first time.</summary>
    public bool IsNew => Result is TagClaimResult.Claimed or TagClaimResult.NewlyScanned;

    public bool IsTribute => Sku.Length > 0;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)Result);
        writer.Write(CardId);
        writer.Write(Xp);
        writer.Write(Sku);
        writer.Write(ScanCount);
        writer.Write(HadOtherOwner);
    }

    public void Deserialise(NetworkReader reader)
    {
        Result = (TagClaimResult)reader.ReadByte();
        CardId = reader.ReadInt32();
        Xp = reader.ReadInt32();
        Sku = reader.ReadString();
        ScanCount = reader.ReadInt32();
        HadOtherOwner = reader.ReadBoolean();
    }
}
