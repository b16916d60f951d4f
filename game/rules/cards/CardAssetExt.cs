public static class CardAssetExt
{
    public static bool AllowedInUserDeck(this CardAsset card) => !card.AIOnly && card.m_Wave <= UserDeck.HIGHEST_SUPPORTED_WAVE;

    /// <summary>Whether a card library holds digital copies of this type of card.</summary>
    public static bool HasCopyLimit(this CardAsset card) => card.IsAction || card.IsCombo || card.IsHero;

    /// <summary>Whether players can own the card and put it into a deck.</summary>
    public static bool IsCollectable(this CardAsset card) => card.HasCopyLimit() && card.AllowedInUserDeck();

    public static bool IsVisibleToUser(this CardAsset card) => !card.AIOnly;
}
