using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>An order's shield on the world map. When it is chosen it grows, and its name is typed out.</summary>
/// <param name="place">From the map's upper left corner.</param>
/// <param name="nameOffsetX">Moves the name clear of a player's name plate.</param>
public sealed class MatchmakingWorldDestination(string name, Order order, Vector2 place, float nameOffsetX = 0) : Component
{
    private const float ChosenScale = 1.5f;

    private UITextTyper nameTyper = null!;
    private Animator animator = null!;

    public string Name => name;

    public Order Order => order;

    public RectPlacement rectTransform => this.Rect;

    public SceneObject Build()
    {
        var label = new Label();
        nameTyper = new UITextTyper
        {
            uiText = label,
            targetString = name,
            speed = 0.05f,
        };
        var banner = new SceneObject("Name")
        {
            Rect = Center(400, 50, nameOffsetX, y: -91),
            IsActive = false,
            Components = [nameTyper],
            Children =
            [
                Shades.Spot(Center(460, 110), alpha: 1),
                new("Ground")
                {
                    Components = [new Image(World.Current.Get<KitSprites>().Rule) { Color = Color32.Parse("#0B0812F0") }],
                    Children = [Kit.Rule(Top(1)), Kit.Rule(Bottom(1))],
                },
                Kit.Gilt(label, Fill(20, 0, 20, 4), 38),
            ],
        };
        label.IsAllCaps = false;
        label.Tracking = 0;

        var shield = new SceneObject("Shield") { Rect = Center(58, 58), Children = [Shades.Spot(Center(90, 96, 3, -6), alpha: 0.9f)] };
        if (order != Order.None)
            shield.Add(new SceneObject("Icon") { Components = [new Image(order.Icon()) { KeepsAspect = true }] });
        shield.IsActive = order != Order.None;
        animator = new Animator
        {
            Clips =
            [
                new("Rest") { Tracks = [Scale(shield.Placement, (0, 1f))] },
                new("Chosen") { Tracks = [Scale(shield.Placement, (0, 1f), (0.35f, ChosenScale, Ease.OutBack))] },
            ],
        };
        return new(name)
        {
            Rect = Around(place.X, place.Y, 0, 0),
            Components = [this, animator],
            Children = [shield, banner],
        };
    }

    public void Select()
    {
        // Its name must lie above the other shields.
        Object.MoveToLast();
        animator.Play("Chosen");
        nameTyper.Object.IsActive = true;
        nameTyper.StartTyping();
    }

    public void Deselect()
    {
        animator.Play("Rest");
        nameTyper.Object.IsActive = false;
    }
}
