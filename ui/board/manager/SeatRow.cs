using System.Numerics;
using CardData;
using static BoardParts;

/// <summary>The widgets of one seat, from left to right: hero, lane on its play mat, deck and discard pile.</summary>
public sealed class SeatRow
{
    public const float Height = 214;

    private const float LaneLeft = 176;
    private const float LaneRight = 268;

    private readonly Particles motes = Emitters
        .Stream("dot", Color.White, perSecond: 12, size: (8, 22), seconds: (1.5f, 3))
        .With(static particles =>
        {
            particles.PlaysWhenEnabled = false;
            particles.IsRound = false;
            particles.Speed = (5, 14);
            particles.Direction = (50, 130);
        });

    public SeatRow(int seat, SnapScroller rowScroller)
    {
        var laneObject = Lane.Build(Rects.Fill(8));
        laneObject.Add(new UIBufflaneArea());
        laneObject.Add(new UINestedScrollView { m_ScrollRectX = Lane.ScrollView, m_ScrollRectY = rowScroller });
        Lane.m_laneblocker = Blocker(Rects.Fill(8));
        Lane.m_heroblocker = Blocker(InTopLeft(20, 10, UIHeroCard.Width, UIHeroCard.Height));

        var hollow = new CoverImage
        {
            CornerRadius = 16,
            Color = Color.Black,
            ReceivesPointer = false,
        };
        var hollowFade = new UIGradient { normalised = true, m_ColourGradient = Gradient.Between(Color.Clear, new Color(1, 1, 1, 0.75f)) };
        var well = Picture("lane", Rects.Between(Vector2.Zero, Vector2.One, new Vector2(LaneLeft, 30), new Vector2(-LaneRight, -12)));
        well.Get<Image>()!.HasCentre = false;
        well.Add(Place("Play mat", Rects.Fill(10), PlayMat, PlayMatEffect));
        well.Add(Place("Inner shadow", Rects.Top(34, margin: 10), hollow, hollowFade));
        well.Add(Place("Motes", Rects.Center(0, 0), motes));
        well.Add(laneObject);
        well.Add(Lane.m_laneblocker);

        var deckStand = Stand("Deck stand", fromRight: 141, Deck.Build(), DeckCount);
        var pileStand = Stand("Discard pile", fromRight: 23, PileTop.Object.Hidden(), PileCount);
        pileStand.Add(new UIDiscardPile(seat, PileTop));
        pileStand.Get<Image>()!.ReceivesPointer = true;

        Root = new SceneObject($"Seat {seat}")
        {
            Rect = Rects.Between(Vector2.Zero, Vector2.UnitX, new Vector2(0, seat * Height), new Vector2(0, (seat + 1) * Height)),
            Children = [well, deckStand, pileStand, Hero.Build(InTopLeft(20, 10, UIHeroCard.Width, UIHeroCard.Height)), Lane.m_heroblocker],
        };
    }

    public SceneObject Root { get; }

    public UIHeroCard Hero { get; } = new();

    public UIBuffLane Lane { get; } = new();

    public CoverImage PlayMat { get; } =
        new()
        {
            CornerRadius = 16,
            Color = Color.Clear,
            ReceivesPointer = false,
        };

    /// <summary>Its brightness lights the lane up.</summary>
    public UmBongo PlayMatEffect { get; } = new();

    public UIDeckPile Deck { get; } = new();

    public Label DeckCount { get; } = new();

    public UICardInfo PileTop { get; } = CardSlots.Face(CardRect(UIDeckPile.CardWidth));

    public Label PileCount { get; } = new();

    /// <summary>The discard pile, its top card first. A null entry is a card that lies face down.</summary>
    public List<UICardData?> Pile { get; set; } = [];

    public int CardsInDeck { get; set; }

    public Sprite? CardBack { get; set; }

    /// <summary>While the seat has the turn its hero glows, and motes in its order's colour rise from the play mat.</summary>
    public void ShowTurn(bool hasTurn)
    {
        Hero.HasTurn = hasTurn;
        if (!hasTurn || !HasIdleMotion)
        {
            motes.StopEmitting();
            return;
        }

        var order = Hero.GetAsset()?.order1 ?? Order.Unaligned;
        motes.StartColor = Color.Lerp(order.Colour(), Color.White, 0.45f);
        motes.Area = PlayMat.Rect.Size / 2 - new Vector2(30);
        motes.Play();
    }

    private static SceneObject Stand(string name, float fromRight, SceneObject cards, Label count)
    {
        var stand = Place(name, InTopRight(fromRight, 19, 116, 161), Decoration("stand"));
        stand.Add(cards);
        stand.Add(Counter(Rects.At(0.5f, 0, 42, 30, y: 6), count).Hidden());
        return stand;
    }

    private static SceneObject Blocker(RectPlacement rect) =>
        Place("Blocker", rect, new CoverImage { CornerRadius = 16, Color = new Color(0, 0, 0, 0.55f) }).Hidden();
}
