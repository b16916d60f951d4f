using CardData;

namespace Gallery;

/// <summary>What the board asks of the player, and the emotes. The buttons at the left open them.</summary>
public sealed class BoardQuestions : Page
{
    private static readonly (string Name, Action<SampleMatch> Open)[] Questions =
    [
        ("Action", static match => match.View.RequestAction(timeout: 20, static (_, _) => { })),
        ("Combo", AskForPayment),
        ("Cards", static match => match.View.SelectCards(0, Selection(match), static _ => { })),
        ("Groups", AskForGroup),
        ("Look", static match => match.View.SelectOption(0, Look(match), static _ => { })),
        ("Buffs", AskForBuffs),
        ("Target", static match => match.View.SelectHero(SourceCard(match), static _ => { })),
        ("Option", AskForOption),
        ("Opponent", ShowOpponent),
        ("Lesson", static match => new Tutorialv2_1_Player().Stages[0].Explanations[^1].Show(match.View, static () => { })),
    ];

    public static IEnumerable<string> Names => Questions.Select(static question => question.Name);

    public override SceneObject Open() => Build();

    public override SceneObject Build() => new SampleMatch { HandCount = 5 }.BuildWithButtons(Questions, top: 100, buttonHeight: 30);

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(1);
        visitor.Click("Buttons/Combo");
        visitor.Wait(0.5);
        visitor.Click("ComboDialog/Rows/Source/Hand/Wheel/Hand card/Touch area");
        visitor.Wait(2);
        visitor.TakePicture("combo");
        visitor.Type(Key.Escape);
        visitor.Click("Buttons/Lesson");
        visitor.Wait(1);
        visitor.TakePicture("lesson");
    }

    private static ICard SourceCard(SampleMatch match) => match.Sides[0].hand[0];

    private static void AskForPayment(SampleMatch match)
    {
        var cards = CardsAsset.Instance.AllCards;
        var combo = cards.First(static card => card.IsCombo && card.order1 == Order.Mountain);
        Element[] elements = [Element.Mountain_Fire, Element.Mountain_Earth, Element.Mountain_Crystal, Element.Nature_Forest];
        var hand = elements.Select((element, i) => new Card(i + 2, cards.First(card => card.IsAttack && card.element == element).id));
        List<ElementBits> cost = [ElementBits.Mountain_Fire, ElementBits.Mountain_Earth, ElementBits.Mountain_Any];
        var access = (Player.ComboFlags)ElementBits.Mountain_Any;
        match.View.SelectComboPayment(0, new Card(1, combo.id), cost, [.. hand], numWildCards: 0, access, static _ => { });
    }

    private static CardSelectionRequest Selection(SampleMatch match) =>
        new(SourceCard(match), 3, [CustomDialogButton.OK, CustomDialogButton.ShuffleDeck], mask: 2, CardSelectionType.None)
        {
            Cards = [.. match.Sides[0].discard],
            Labels = BaseCardSelectionRequest.Label.TopBottomFrom | BaseCardSelectionRequest.Label.TopBottomTo,
        };

    private static CardSelectionRequest Look(SampleMatch match) =>
        new(SourceCard(match), 0, CardSelectionType.None)
        {
            Cards = match.Sides[1].hand,
            Labels = BaseCardSelectionRequest.Label.OpponentReveal,
        };

    private static void AskForGroup(SampleMatch match)
    {
        CustomDialogButton[] buttons =
        [
            CustomDialogButton.Hand,
            CustomDialogButton.Deck,
            CustomDialogButton.Discard,
            CustomDialogButton.OK,
        ];
        var request = new MultiCardSelectionRequest(SourceCard(match), 1, buttons, mask: 0b111, CardSelectionType.None)
        {
            Cards = [match.Sides[0].hand, match.Sides[1].hand, match.Sides[0].discard],
        };
        match.View.MoveCards(0, request, static _ => { });
    }

    private static void AskForBuffs(SampleMatch match)
    {
        var request = new BuffSelectionRequest
        {
            Card = SourceCard(match),
            Targets = [0, 1],
            Cards =
            [
                [.. match.Sides[0].buffs.Skip(2)],
                match.Sides[1].buffs,
            ],
            TargetValue = 2,
        };
        match.View.SelectBuffs(0, request, static _ => { });
    }

    private static void AskForOption(SampleMatch match) =>
        match.View.SelectOption(0, SourceCard(match), [CustomDialogButton.Forwards, CustomDialogButton.Backwards], 0b11, static _ => { });

    private static void ShowOpponent(SampleMatch match)
    {
        match.View.TriggerEmote(1, (int)Emote.Category_Attack, delay: 0);
        UIManager.ShowOpponentHandInteraction();
    }

    private sealed record Card(int ID, int AssetID) : ICard;
}
