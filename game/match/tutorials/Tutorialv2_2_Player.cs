/// <summary>The second tutorial: buffs with four corners, the discard pile, and cards that draw.</summary>
public sealed class Tutorialv2_2_Player : TutorialPlayerBase
{
    // Places in the player's unshuffled deck.
    private const int PrismCannon = 1;
    private const int FlameBat = 2;
    private const int AncientMiner = 3;
    private const int MagmaWorm = 4;

    // Definitions of the cards that the dialogs show.
    private const int GeneralThornmantleID = 76224425;
    private const int PrismCannonID = 52596810;

    public override IReadOnlyList<TutorialStage> Stages { get; } =
    [
        // Turn 1, first action
        new()
        {
            Explanations =
            [
                Explain(
                    211010,
                    "GENERAL THORNMANTLE",
                    "<b>Hemlock</b> was no match for you. Let's see if you can take down <b>General Thornmantle</b>, a Nature hero!",
                    GeneralThornmantleID
                ),
            ],
            Instruction = Instruction(
                211020,
                "PRISM CANNON",
                "That <b>Prism Cannon</b> will take a few turns to deal its damage, so let's <b>play it</b> now.",
                inspectHint
            ),
            Expected = Play(PrismCannon),
            WrongCard = NotYet(211030, defaultResponse),
            WrongAction = NotYet(211040, "Let's play Prism Cannon first!"),
        },
        // Turn 1, second action
        new()
        {
            Explanations =
            [
                ShowCard(
                    213010,
                    "4-CORNER BUFFS",
                    "<b>Prism Cannon</b> is a buff with <b>4 corners</b>; when it has rotated <b>all the way around</b>, it <b>expires</b> and is discarded.",
                    PrismCannonID
                ),
            ],
            Instruction = Instruction(213030, "ATTACK!", "Let's use your 2nd action to play that <b>Flame Bat</b>."),
            Expected = Play(FlameBat),
            WrongCard = NotYet(213040, defaultResponse),
            WrongAction = NotYet(213050, "Let's play Flame Bat first!"),
        },
        // Turn 2, first action
        new()
        {
            Explanations =
            [
                Instruction(
                    221010,
                    "DISCARD PILE",
                    "You can see what cards were <b>played against you</b> by <b>tapping on the opponent's discard pile</b>.",
                    location: TutorialLocation.PlayersBuffLaneRight
                ),
                Instruction(
                    221020,
                    "DISCARD PILE",
                    "You can see that <b>Thornmantle</b> played <b>Spirit Mob</b> and <b>Ashwood Deva</b> on their last turn."
                ),
            ],
            Instruction = Instruction(
                221030,
                "ANCIENT MINER",
                "You've got an <b>Ancient Miner</b> in your hand. It draws you cards in the upcoming turns, so let's <b>play it</b>!",
                inspectHint
            ),
            Expected = Play(AncientMiner),
            WrongAction = NotYet(221040, "Let's play Ancient Miner first!"),
        },
        // Turn 2, second action
        new()
        {
            Instruction = Instruction(
                222010,
                "MAGMA WORM",
                "Let's also get that <b>Magma Worm</b> into play, and then I'll hand it over to you!",
                inspectHint
            ),
            Expected = Play(MagmaWorm),
            WrongCard = NotYet(222020, "Let's play Magma Worm first!"),
            WrongAction = NotYet(222030, "Let's play Magma Worm first!"),
        },
    ];
}
