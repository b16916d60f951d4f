/// <summary>The entries that onboarding opens one by one. Their names are part of the marks that profiles store.</summary>
public enum MenuOptionType
{
    None,
    Missions,
    Achievements,
    Collection,
    Scan,
    Store,
    Play,
    PlayPractice,
    PlayCasual,
    PlayRanked,
    Loot,
    BasicCurrency,
    PremiumCurrency,
    CraftingCurrency,
    DeckbuilderEdit,
}
