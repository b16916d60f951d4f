/// <summary>
/// The tutorial matches, by zero-based index. Their decks are not shuffled, because the scripts rely on each card's position.
/// </summary>
public sealed class TutorialConfig : ScriptableConfig<TutorialConfig, TutorialConfig.Entry>
{
    public static readonly string[] playerDecks = ["TutorialV2_Game1_Player", "TutorialV2_Game2_Player", "TutorialV2_Game3_Player"];

    public static readonly string[] aiDecks = ["TutorialV2_Game1_AI", "TutorialV2_Game2_AI", "TutorialV2_Game3_AI"];

    private static readonly Func<TutorialPlayerBase>[] playerScripts =
    [
        static () => new Tutorialv2_1_Player(),
        static () => new Tutorialv2_2_Player(),
        static () => new Tutorialv2_3_Player(),
    ];

    private static readonly Func<TutorialAIBase>[] aiScripts =
    [
        static () => new Tutorialv2_1_AI(),
        static () => new Tutorialv2_2_AI(),
        static () => new Tutorialv2_3_AI(),
    ];

    /// <summary>Adds the player's script of a match to <paramref name="seat"/>. Returns null if the match is not a tutorial.</summary>
    internal static TutorialPlayerBase? AttachPlayerScript(GameConfig match, SceneObject seat) =>
        match.TutorialID == 0 ? null : seat.Add(playerScripts[match.TutorialID - 1]());

    /// <summary>Adds the opponent's script of a match to <paramref name="seat"/>. Returns null if the match is not a tutorial.</summary>
    internal static TutorialAIBase? AttachAIScript(GameConfig match, SceneObject seat) =>
        match.TutorialID == 0 ? null : seat.Add(aiScripts[match.TutorialID - 1]());

    public sealed class Entry
    {
        public Playmat? playerPlaymat { get; init; }

        public Playmat? aiPlaymat { get; init; }

        public int aiHealth { get; init; }

        /// <summary>The number of cards dealt to the first seat. The second gets one more.</summary>
        public int initialDrawCount { get; init; }
    }
}
