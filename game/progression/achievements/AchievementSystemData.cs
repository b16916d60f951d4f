/// <summary>The points, colours and frames of the achievement tiers. The arrays are indexed by <see cref="AchievementTier"/>.</summary>
public sealed class AchievementSystemData : Asset
{
    public static AchievementSystemData Instance => World.Current.Resources.GetRequired<AchievementSystemData>();

    public Color incompleteCol { get; init; } = new(1, 0.98f, 0.07f, 1);

    public Color completeCol { get; init; } = new(0, 0.99f, 0.27f, 1);

    public int[] tierValues { get; init; } = [10, 25, 50];

    public Color[] tierCols { get; init; } = [new(0.49f, 0.39f, 0.22f, 1), new(0.73f, 0.71f, 0.69f, 1), new(0.87f, 0.75f, 0.27f, 1)];

    /// <summary>Sprite names: one frame for each tier, and then the flag that hangs under it.</summary>
    public string[] PlayCategoryFrames { get; init; } = [];

    /// <inheritdoc cref="PlayCategoryFrames"/>
    public string[] CollectionCategoryFrames { get; init; } = [];

    /// <inheritdoc cref="PlayCategoryFrames"/>
    public string[] ProgressionCategoryFrames { get; init; } = [];

    /// <summary>Returns the names of two sprites: the left half of the tier's frame, and the flag that hangs under it.</summary>
    public string[] GetFrameSprites(AchievementCategory category, AchievementTier tier)
    {
        var frames = category switch
        {
            AchievementCategory.Collection => CollectionCategoryFrames,
            AchievementCategory.Progression => ProgressionCategoryFrames,
            _ => PlayCategoryFrames,
        };
        return [frames[(int)tier], frames[^1]];
    }
}
