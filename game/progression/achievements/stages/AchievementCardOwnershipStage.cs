/// <summary>Follows the number of different cards or heroes that the player owns.</summary>
public sealed class AchievementCardOwnershipStage : AchievementStage
{
    public enum CollectionType
    {
        Card,
        Hero,
        MythicHero,
    }

    public CollectionType collectionType { get; init; }

    public override int ConditionMetCount(CardLibraryServer cardLibrary) =>
        cardLibrary.OwnedCardTypes.Count(owned => IsCounted(CardsAsset.FindCard(owned.cardArchetypeId)));

    public override IEnumerable<string> FindProblems() =>
        CheckTargetAgainst(CardsAsset.Instance.AllCards.Where(CardAssetExt.IsCollectable).Count(IsCounted));

    private bool IsCounted(CardAsset? card) =>
        collectionType switch
        {
            CollectionType.Card => true,
            CollectionType.Hero => card is { IsHero: true },
            CollectionType.MythicHero => card is { IsHero: true, rarity: CardAsset.Rarity.Mythic },
            _ => false,
        };
}
