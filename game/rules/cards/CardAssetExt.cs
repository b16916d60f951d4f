public static class CardAssetExt
{
    private const int LastWaveOfUserDecks = 2;

    public static bool AllowedInUserDeck(this CardAsset card) => !card.AIOnly && card.m_Wave <= LastWaveOfUserDecks;

    public static bool IsVisibleToUser(this CardAsset card) => !card.AIOnly;
}
