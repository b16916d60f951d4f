/// <summary>The price list of cards. The first row that applies to a card counts.</summary>
public sealed class CardFragmentConverters : ScriptableConfig<CardFragmentConverters, CardFragmentConverter>
{
    /// <summary>The crafting cost of a card without a row.</summary>
    public const int NotCraftable = int.MaxValue;

    public int GetCraftingCost(CardAsset card) => Find(card)?.craftingCost ?? NotCraftable;

    public int GetRecycleValue(CardAsset card) => Find(card)?.recycleValue ?? 0;

    private CardFragmentConverter? Find(CardAsset card) => Array.Find(data, row => row.AppliesTo(card));
}
