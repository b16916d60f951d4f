/// <summary>The third tutorial: combos, permanent buffs, and removing buffs.</summary>
public sealed class Tutorialv2_3_Player : TutorialPlayerBase
{
    // Places in the player's unshuffled deck.
    private const int Inferno = 1;
    private const int AncientMiner = 4;
    private const int CrystalLeech = 5;

    // Definitions of the cards that the dialogs show.
    private const int RealgarID = 76422438;
    private const int InfernoID = 52611439;
    private const int DugoutSentinelID = 51059223;

    public override IReadOnlyList<TutorialStage> Stages { get; } =
    [
        // Turn 1, first action
        new()
        {
            Explanations =
            [
                Explain(
                    311010,
                    "REALGAR",
                    "Now for your final challenge! <b>Realgar</b> is a tough opponent, so we need to go all out to take him down.",
                    RealgarID
                ),
                ShowCard(
                    311020,
                    "COMBOS",
                    "So far, you've been playing <b>action cards</b>, but in Duskmire you can also unleash powerful <b>combos</b>!",
                    InfernoID
                ),
                ShowCard(
                    311030,
                    "COMBOS",
                    "Playing a combo requires <b>payment from your hand</b> and <b>consumes your entire turn</b>.",
                    InfernoID
                ),
                Explain(
                    311040,
                    "COMBO PAYMENT",
                    "The payment is shown above the card's text; <b>Inferno</b> requires <b>2 Fire cards</b>. Don't worry, the payment is shuffled into the deck.",
                    InfernoID
                ),
            ],
            Instruction = Instruction(311050, "COMBO TIME!", "As usual, drag <b>Inferno</b> out of your hand to <b>play it</b>."),
            Expected = Play(Inferno),
            WrongCard = NotYet(311060, "We'll need that to pay for Inferno!"),
            WrongAction = NotYet(311070, "Let's play Inferno first!"),
        },
        // Turn 1, after the last action
        new()
        {
            EndsActionPhase = true,
            Explanations =
            [
                Explain(312010, "DRAW CARD", "After you <b>play a combo</b>, your <b>turn ends</b> and you <b>draw 1 card</b>."),
            ],
            SkipsHide = true,
        },
        // Turn 2, first action
        new()
        {
            Explanations =
            [
                Explain(
                    321010,
                    "PERMANENT BUFF",
                    "<b>Realgar</b> has just played a <b>buff with no corner symbols</b>, meaning it stays in play indefinitely! You can tap or hold on a card to see what it does.",
                    DugoutSentinelID
                ),
            ],
            Instruction = Instruction(
                321020,
                "MORE CARDS!",
                "You know <b>Ancient Miner</b> is great for getting more cards, so let's <b>play that now</b>."
            ),
            Expected = Play(AncientMiner),
            WrongAction = NotYet(321030, "Let's play Ancient Miner first!"),
        },
        // Turn 2, second action
        new()
        {
            Instruction = Instruction(
                322010,
                "END TURN",
                "You've got nothing else to play with your second action, so <b>end your turn</b> to draw 1 card."
            ),
            PauseSeconds = 1,
            Expected = EndTurn,
            RepeatsInstruction = false,
        },
        // Turn 3, first action
        new()
        {
            Instruction = Instruction(
                331010,
                "REMOVE BUFFS",
                "Uh oh, that <b>Smart Bomb</b> is going to hurt! Luckily, you've drawn a <b>Crystal Leech</b>, so <b>play that to remove Realgar's buffs</b>!"
            ),
            Expected = Play(CrystalLeech),
            WrongAction = NotYet(331020, "Let's play Crystal Leech first!"),
        },
        // Turn 3, second action
        new()
        {
            Instruction = Instruction(
                332010,
                "FINISH HIM!",
                "With that <b>Smart Bomb</b> gone and <b>Realgar</b> weakened, I've no doubt you'll take him down!"
            ),
        },
    ];

    public override TutorialStep? FreePlayHint => null;

    protected override bool EndsActionPhaseOfView => false;
}
