/// <summary>The definition of an achievement.</summary>
public sealed class AchievementConfig : Asset, IDataAsset
{
    public const int MaxStages = 10;

    /// <summary>Unique. Profiles store it, so it must never change.</summary>
    public int id { get; init; }

    public string title { get; init; } = "";

    /// <summary>A format: {0} is the stage's target, and {1} is "s" if that is above 1.</summary>
    public string description { get; init; } = "";

    /// <summary>The name of its sprite. Only screens load it.</summary>
    public string icon { get; init; } = "";

    public AchievementCategory category { get; init; } = AchievementCategory.Progression;

    /// <summary>They share one progress, so their targets must rise.</summary>
    public AchievementStage[] stages { get; init; } = [];

    /// <summary>Whether screens hide the achievement until it is complete.</summary>
    public bool hidden { get; init; }

    /// <summary>Has no effect: progress is counted even after the last stage.</summary>
    public bool trackAfterComplete { get; init; } = true;

    /// <summary>Empty, or for each stage the text of {0}.</summary>
    public string[] descProgressParamOverrides { get; init; } = [];

    /// <summary>Empty, or for each stage the text of {1}.</summary>
    public string[] descPluralParamOverrides { get; init; } = [];
}
