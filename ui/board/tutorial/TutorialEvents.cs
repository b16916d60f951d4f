using static UITutorialDialog;
using StepEvent = System.Action<UITutorialDialog>;

/// <summary>What the board points at in each step of the tutorials, by the step's number. The words are the scripts'.</summary>
public static class TutorialEvents
{
    private const int Own = 0;
    private const int Opponent = 1;

    /// <summary>
    /// Run when the step's panel has slid in. <see cref="UITutorialDialog.FireTutorialEvent"/> finds an entry by its position.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, StepEvent> m_TutorialEvents = new OrderedDictionary<int, StepEvent>
    {
        // The first match
        [111030] = ShowHero(Own),
        [111040] = PointAtGems(Anchor.HeroCardGems),
        [111050] = DragFromHand(card: 1),
        [112010] = static it => PointAt(it, it[Anchor.ActionMarkers]),
        [112020] = static it => it.AddHole(UIManager.GetCardHandAnchorByIndex(0)),
        [112030] = PointAtEndTurn,
        [121010] = DragFromHand(card: 2) + ShowHero(Own),
        [122010] = DragFromHand(card: 3),
        [123020] = PointAtCorner(Anchor.CardCorner1),
        [131010] = PointAtCorner(Anchor.CardCorner2),
        [131020] = PointAtEndTurn,
        [141010] = static it => PointAt(it, UIManager.GetDiscardPileAnchor(Own)),
        [141020] = ShowHero(Opponent),

        // The second match
        [211010] = ShowHero(Opponent),
        [211020] = DragFromHand(card: 1),
        [213010] = RingAllCorners,
        [213030] = DragFromHand(card: 2),
        [221010] = AskToOpenPile,
        [221030] = DragFromHand(card: 3),
        [222010] = DragFromHand(card: 4),

        // The third match
        [311010] = ShowHero(Opponent),
        [311040] = PointAtGems(Anchor.CardGems),
        [311050] = DragFromHand(card: 1),
        [312010] = static it => PointAt(it, UIManager.GetDeckAnchor(Own)),
        [321020] = DragFromHand(card: 4),
        [322010] = PointAtEndTurn,
        [331010] = DragFromHand(card: 5) + (static it => it.AddHole(UIManager.GetBuffLane(Opponent)!.Rect)),
        [332010] = static it => it.HighlightHandCard(0), // the only one, and the player is free to play it
    };

    /// <summary>Run when the step's panel has slid out.</summary>
    public static readonly IReadOnlyDictionary<int, StepEvent> m_TutorialEventsExit = new Dictionary<int, StepEvent>
    {
        [221020] = static it => it.CloseDiscardPile(),
    };

    /// <summary>Where a step's panel goes when its usual place would hide what the player needs to see; otherwise null.</summary>
    public static TutorialPanel.Area? PanelPlaceOf(int step) =>
        step switch
        {
            // Beside the opponent's buffs and above the button that ends the turn.
            151010 or 331010 or 332010 => new(330, 244, 580, 192),

            // Beside the cards of the open pile.
            221020 => new(240, -10, 560, 230),
            _ => null,
        };

    private static StepEvent ShowHero(int seat) =>
        it =>
        {
            it.AddHole(UIManager.GetPlayerAnchor(seat));
            it.Mark(Highlight.Frame, UIManager.GetPlayerAnchor(seat));
        };

    /// <param name="card">Its runtime id, which in a tutorial is its place in the deck.</param>
    private static StepEvent DragFromHand(int card) =>
        it =>
        {
            var position = UIManager.GetCardsInHand()!.FindIndex(slot => slot.GetRuntimeCardID() == card);
            if (position < 0)
                return;
            it.HighlightHandCard(position);
            it.Mark(Highlight.DragArrow, UIManager.GetCardHandAnchorByIndex(position));
            it.AddHole(UIManager.GetCardHandAnchorByIndex(position));
            it.AddHole(UIManager.GetBuffLane(Own)!.Rect);
        };

    private static StepEvent PointAtCorner(Anchor corner) =>
        it =>
        {
            it.Mark(Highlight.Ring1, it[corner]);
            it.Mark(Highlight.ArrowFromAbove, it[corner]);
        };

    private static StepEvent PointAtGems(Anchor gems) =>
        it =>
        {
            it.Mark(Highlight.Frame, it[gems]);
            it.Mark(Highlight.ArrowFromLeft, it[gems]);
        };

    private static void PointAt(UITutorialDialog it, RectPlacement? target)
    {
        it.AddHole(target);
        it.Mark(Highlight.Frame, target);
        it.Mark(Highlight.ArrowFromBelow, target);
    }

    private static void PointAtEndTurn(UITutorialDialog it)
    {
        it.AddHole(UIManager.GetPassButtonAnchor());
        it.Mark(Highlight.ArrowFromBelow, UIManager.GetPassButtonAnchor());
    }

    private static void RingAllCorners(UITutorialDialog it)
    {
        for (var corner = 0; corner < 4; corner++)
            it.Mark(Highlight.Ring1 + corner, it[Anchor.CardCorner1 + corner]);
    }

    private static void AskToOpenPile(UITutorialDialog it)
    {
        var pile = UIManager.GetDiscardPileAnchor(Opponent)!;
        PointAt(it, pile);
        it.CatchClickOn(pile, static () => OpenDiscardPile(Opponent));
    }
}
