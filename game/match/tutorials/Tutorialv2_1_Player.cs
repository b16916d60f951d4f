/// <summary>The first tutorial: attacks, defending, buffs and their corners, and drawing.</summary>
public sealed class Tutorialv2_1_Player : TutorialPlayerBase
{
    // Places in the player's unshuffled deck.
    private const int FlameBat = 1;
    private const int BoulderFeast = 2;
    private const int CinderScorcher = 3;

    // Definitions of the cards that the dialogs show.
    private const int QuartID = 51732013;
    private const int CinderScorcherID = 77349409;
    private const int HemlockID = 78334238;

    public override IReadOnlyList<TutorialStage> Stages { get; } =
    [
        // Turn 1, first action
        new()
        {
            Explanations =
            [
                Explain(
                    111010,
                    "WELCOME!",
                    "Welcome to <b>Duskmire</b>! A social card game where your heroes do battle to earn you glory!"
                ),
                Explain(
                    111020,
                    "LET'S DO IT!",
                    "Let's teach you the ropes. Don't worry, everyone gets how to play after just a few turns!"
                ),
                ShowCard(111030, "YOUR HERO", "You'll be controlling <b>Quart</b>, who belongs to the <b>Mountain Order</b>.", QuartID),
                ShowCard(
                    111040,
                    "ELEMENTS",
                    "The Mountain Order contains the Elements <b>Fire</b>, <b>Earth</b>, and <b>Crystal</b>.\n\nThese determine what cards you can play.",
                    QuartID
                ),
            ],
            Instruction = Instruction(
                111050,
                "ATTACK!",
                "Drag the Attack card <b>'Flame Bat'</b> out of your hand to <b>play it</b>.",
                "You can also tap on a card in hand to play it."
            ),
            Expected = Play(FlameBat),
            WrongCard = NotYet(111060, defaultResponse),
            WrongAction = NotYet(111070, "Let's play Flame Bat first!"),
        },
        // Turn 1, second action
        new()
        {
            Explanations =
            [
                Explain(112010, "ACTIONS", "Every turn, you can take <b>2 actions</b>, so you have <b>1 left</b>."),
                Explain(112020, "END TURN", "You have 1 card in your hand, but let's save it for later and end our turn."),
            ],
            Instruction = Instruction(112030, "END TURN", "End your turn to <b>draw a card</b> for every action you didn't take."),
            PauseSeconds = 1,
            Expected = EndTurn,
            WrongAction = NotYet(112040, defaultResponse),
        },
        // Turn 2, first action
        new()
        {
            Instruction = Instruction(
                121010,
                "DEFEND",
                "<b>Quart</b> has lost some health, so let's play a <b>Defend card</b>, <b>Boulder Feast</b>.",
                "All heroes can heal up to 35."
            ),
            Expected = Play(BoulderFeast),
            WrongCard = NotYet(121020, defaultResponse),
            WrongAction = NotYet(121030, "Let's play Boulder Feast first!"),
        },
        // Turn 2, second action
        new()
        {
            Instruction = Instruction(
                122010,
                "BUFF!",
                "You still have <b>1 action left</b>, so let's play another card: <b>Cinder Scorcher</b>.",
                "Using your last action will end your turn."
            ),
            Expected = Play(CinderScorcher),
            WrongCard = NotYet(122020, defaultResponse),
            WrongAction = NotYet(122030, "Let's play Cinder Scorcher first!"),
        },
        // Turn 2, after the last action
        new()
        {
            EndsActionPhase = true,
            Explanations =
            [
                ShowCard(
                    123010,
                    "BUFFS",
                    "<b>Cinder Scorcher</b> is a <b>Buff card</b>, meaning it <b>stays in play</b>. Buffs <b>rotate</b> one step forward every turn.",
                    CinderScorcherID
                ),
                Explain(
                    123020,
                    "CURRENT EFFECT",
                    "The <b>top left</b> corner shows the <b>current effect</b>. An 'X' means it does nothing right now.",
                    CinderScorcherID
                ),
            ],
        },
        // Turn 3
        new()
        {
            Explanations =
            [
                Explain(
                    131010,
                    "CINDER SCORCHER",
                    "Your <b>buff</b> rotated to a <b>corner with a value</b>, meaning its effect triggered for <b>6 damage</b>!",
                    CinderScorcherID
                ),
            ],
            Instruction = Instruction(
                131020,
                "MORE CARDS!",
                "You have <b>2 actions</b>, but no cards! <b>End your turn to draw 2 cards</b>.",
                "You draw 1 card for each unspent action."
            ),
            PauseSeconds = 1,
            Expected = EndTurn,
        },
        // Turn 4
        new()
        {
            Explanations =
            [
                ShowCard(
                    141010,
                    "BUFF EXPIRED",
                    "<b>Cinder Scorcher rotated</b> onto an empty corner, meaning it has <b>expired</b> and is discarded.",
                    CinderScorcherID
                ),
                Explain(141020, "FINISH HER!", "You've got the hang of this! I'll leave you to finish <b>Hemlock</b> off.", HemlockID),
            ],
        },
    ];

    protected override bool EndsActionPhaseOfView => false;
}
