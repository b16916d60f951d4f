using System.Numerics;
using static BoardParts;

/// <summary>Declares the trees around a <see cref="UICardInfo"/>. Each method returns the slot; its object is the tree's root.</summary>
public static class CardSlots
{
    private const float OutlineReach = 18;

    /// <summary>At least the gap between the hand and the lower edge of the window.</summary>
    private const float GapBelowHand = 24;

    /// <summary>A whole card with a shadow and an outline.</summary>
    /// <param name="rect">A fixed rectangle with the proportions of a card.</param>
    public static UICardInfo Face(RectPlacement rect)
    {
        var slot = new UICardInfo();
        FaceBody(slot, rect).Add(slot);
        return slot;
    }

    /// <summary>A card at the end of an arm of a <see cref="FanRot2"/>. The arm's first child receives the pointer.</summary>
    public static UICardInfo InHand(float width)
    {
        var slot = new UICardInfo();
        var order = new Canvas { Order = 1 };
        var body = FaceBody(slot, CardRect(width));
        body.Add(order);

        // The area that receives the pointer stays in place. If it grew with the raised card, it would cover the next one.
        var touchArea = Place(
            "Touch area",
            Rects.At(0.5f, 1, width, width * CardAspect),
            new UIEmptyImage(),
            new HandCardHover(body.Rect, order)
        );
        touchArea.Add(body);

        // A mouse that is pushed against the window's lower edge still points at the card above it.
        touchArea.Add(Place("Gap below", Rects.At(0.5f, 0, width, GapBelowHand, y: -GapBelowHand), new UIEmptyImage()));
        Place("Hand card", FanRot2.ArmRect(), slot, new UIUpdateFanCardRotation()).Add(touchArea);
        return slot;
    }

    /// <summary>The square form of a card in play.</summary>
    public static UICardInfo InLane(UIBuffLane lane)
    {
        var card = new UIBuffLaneCard();
        var slot = new UICardInfo { m_bufflanecard = card };
        var body = card.Build();
        slot.m_cardbackoverlay = card.m_cardback.Object;
        slot.m_bufflanecardAnimator = new Animator
        {
            IsEnabled = false,
            Clips =
            [
                new(UICardInfo.AddState)
                {
                    Tracks = [Tracks.Scale(body.Rect, (0, 1.3f), (0.14f, 0.96f, Ease.In), (0.3f, 1))],
                    Events = [(0.3f, slot.BuffAddedAnimCallback)],
                },
                new(UICardInfo.RemoveState)
                {
                    Tracks = [Tracks.Scale(body.Rect, (0, 1), (0.2f, 0.7f)), Tracks.Fade(card.m_AlphaRoot, (0, 1), (0.2f, 0))],
                },
            ],
        };

        var rect = Rects.Center(UIBuffLaneCard.Size, UIBuffLaneCard.Size);
        Place("Lane card", rect, slot, slot.m_bufflanecardAnimator, new UIEmptyImage(), new UIBuffLaneClicker(slot, lane)).Add(body);
        return slot;
    }

    private static SceneObject FaceBody(UICardInfo slot, RectPlacement rect)
    {
        slot.m_card = new UICardSimple();
        slot.m_outline = Outline(rect.SizeDelta);
        return new SceneObject("Face")
        {
            Rect = rect,
            Components = [new CanvasGroup()],
            Children = [Shadow(), slot.m_outline, UICardSimple.Build(Rects.Fill(), slot.m_card, receivesPointer: false)],
        };
    }

    private static SceneObject Outline(Vector2 size)
    {
        var field = World.Current.Get<DistanceFields>().Rounded(size.X, size.Y, size.X * 0.05f, OutlineReach);
        var fireGlow = Decoration("outline-card", new Color(1, 0.35f, 0.05f, 0.35f));
        fireGlow.Material = Material.Additive;
        return new SceneObject("Outline")
        {
            IsActive = false,
            Rect = Rects.Fill(-OutlineReach),
            Components =
            [
                new Image(field) { ReceivesPointer = false },
                new UmBongo
                {
                    shadertype = UmBongo.ShaderType.SDFOutline,
                    offset2 = 0.06f,
                    glowsizemin = 0.5f,
                    glowsizemax = 0.85f,
                    glowsizespeed = 3,
                    maxbordersize = 0.22f,
                },
            ],
            Children = [Halo(fireGlow, reach: 10).Hidden()],
        };
    }
}
