/// <summary>One result of a draw from a <see cref="RewardTable"/>.</summary>
public sealed class Reward(IDataAsset? rewardType, int quantity) : NetworkSerialisable
{
    public Reward()
        : this(null, 0) { }

    /// <summary>A card, a payout or a mission.</summary>
    public IDataAsset? rewardType { get; set; } = rewardType;

    /// <summary>Whether the player did not own the card or cosmetic before.</summary>
    public bool isNew { get; set; }

    public int quantity { get; set; } = quantity;

    /// <summary>The currency that the player got in place of a surplus copy, or null.</summary>
    public IDataAsset? overflowRewardType { get; set; }

    public int overflowQuantity { get; set; }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(rewardType);
        writer.Write(isNew);
        writer.Write(quantity);
        writer.Write(overflowRewardType);
        writer.Write(overflowQuantity);
    }

    public void Deserialise(NetworkReader reader)
    {
        rewardType = reader.ReadScriptableObject<IDataAsset>();
        isNew = reader.ReadBoolean();
        quantity = reader.ReadInt32();
        overflowRewardType = reader.ReadScriptableObject<IDataAsset>();
        overflowQuantity = reader.ReadInt32();
    }
}
