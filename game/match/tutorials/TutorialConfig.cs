/// <summary>
/// The tutorial matches, by their number less 1. Their decks are dealt as they are written: the scripts count on each card
/// at its place.
/// </summary>
public sealed class TutorialConfig : ScriptableConfig<TutorialConfig, TutorialConfig.Entry>
{
    public static readonly string[] playerDecks = ["TutorialV2_Game1_Player", "TutorialV2_Game2_Player", "TutorialV2_Game3_Player"];

    public static readonly string[] aiDecks = ["TutorialV2_Game1_AI", "TutorialV2_Game2_AI", "TutorialV2_Game3_AI"];

    public sealed class Entry
    {
        public Playmat? playerPlaymat { get; init; }

        public Playmat? aiPlaymat { get; init; }

        public int aiHealth { get; init; }

        /// <summary>Of the first seat. The second gets one card more, as always.</summary>
        public int initialDrawCount { get; init; }
    }
}
