using System.Numerics;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>The gestures on a card of the grid: a click selects it, a sideways drag lifts a copy, and any other drag scrolls.</summary>
public sealed class UICardLibraryDrag(UICardLibraryDragSource sourceCard) : Component
{
    private const float LiftRatio = 0.75f;
    private const float DragAlpha = 0.96f;

    private Action<CardAsset>? onSelected;
    private Action<CardAsset>? onBeginDrag;
    private Action<CardAsset>? onEndDrag;
    private Action<CardAsset, Vector2>? onDrag;

    /// <summary>A card is lifted only while this returns true.</summary>
    public Func<bool>? allowDrag { get; set; }

    /// <summary>The copy that follows the pointer, or null. It keeps its card even if the grid is refilled meanwhile.</summary>
    public UICardSimple? DraggableCard { get; private set; }

    public bool IsDragged => DraggableCard is not null;

    /// <summary>Where the pointer last held the card, in world units.</summary>
    public Vector3 DragPointerPosition { get; private set; }

    /// <summary>Each of these four replaces the handler that was set before.</summary>
    public void AddOnSelectHandler(Action<CardAsset> handler) => onSelected = handler;

    public void AddOnBeginDragHandler(Action<CardAsset> handler) => onBeginDrag = handler;

    /// <param name="handler">Gets the card, and the pointer's position in pixels.</param>
    public void AddOnDragHandler(Action<CardAsset, Vector2> handler) => onDrag = handler;

    public void AddOnEndDragHandler(Action<CardAsset> handler) => onEndDrag = handler;

    /// <summary>Resizes the lifted copy.</summary>
    public void SetDragScale(float scale) => DraggableCard?.Object.Parent!.Placement.LocalScale = new Vector3(scale);

    protected override void OnCreated() =>
        Object.Add(
            new DragOrScroll
            {
                LiftRatio = LiftRatio,
                CanLift = () => sourceCard.CardAsset is not null && allowDrag?.Invoke() == true,
                CreateGhost = CreateDragCard,
                OnClick = Select,
                OnLifted = () => onBeginDrag?.Invoke(DraggableCard!.Asset!),
                OnMoved = Move,
                OnReleased = _ => Release(),
            }
        );

    private SceneObject CreateDragCard()
    {
        DraggableCard = new UICardSimple { m_HDRender = false, Asset = sourceCard.CardAsset };
        var face = UICardSimple.Build(Fill(), DraggableCard);
        DraggableCard.SetAlpha(DragAlpha);
        return new SceneObject("Dragged card") { Rect = CardRect(UICardLibrarySlot.CardWidth) }
            .With(Kit.Shadow(Fill(-20, 0, -20, -40)), Halo(Fill(-20), Color32.Parse("#FF9A30")), face)
            .Tilted(5);
    }

    private void Select()
    {
        if (sourceCard.CardAsset is { } card)
            onSelected?.Invoke(card);
    }

    private void Move(Vector2 pixel)
    {
        DragPointerPosition = UIRoot.Instance.ScreenToWorld(pixel);
        onDrag?.Invoke(DraggableCard!.Asset!, pixel);
    }

    private void Release()
    {
        var card = DraggableCard!.Asset!;
        DraggableCard = null;
        onEndDrag?.Invoke(card);
    }
}
