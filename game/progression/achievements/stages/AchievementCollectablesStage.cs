using Tarvel.Infrastructure;

/// <summary>Follows the number of avatars, playmats or card backs that the player has unlocked.</summary>
public sealed class AchievementCollectablesStage : AchievementStage
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AchievementCollectablesStage));
    private static readonly Type[] CountedKinds = [typeof(AvatarIcon), typeof(Playmat), typeof(CardBack)];

    /// <summary>The name of the unlock's class. The name of its assembly may follow after a comma.</summary>
    public string rarityUnlockSubtypeName
    {
        get;
        init
        {
            field = value;
            rarityUnlockSubtype = KnownTypes.ThatAre<RarityUnlockAsset>().FirstOrDefault(kind => kind.FullName == value.Split(',')[0]);
            if (rarityUnlockSubtype is null)
                logger.LogError($"Unknown RarityUnlockAsset subtype: {value}");
        }
    } = "";

    public Type? rarityUnlockSubtype { get; private init; }

    public override int ConditionMetCount(IEnumerable<PayoutAsset> unlocks) =>
        CountedKinds.Contains(rarityUnlockSubtype) ? unlocks.Count(unlock => unlock.GetType() == rarityUnlockSubtype) : 0;

    // What everybody has from the start is not in any inventory.
    public override IEnumerable<string> FindProblems() =>
        CheckTargetAgainst(
            ConditionMetCount(PayoutCatalog.Instance.GetAssetsOfType<RarityUnlockAsset>().Where(static unlock => !unlock.IsAlwaysAvailable))
        );
}
