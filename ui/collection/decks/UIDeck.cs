using static Engine.UI.Rects;

/// <summary>A deck as its hero's card, with the deck's name below it.</summary>
public sealed class UIDeck : Component
{
    private readonly Button button = new();
    private readonly UICardSimple uiCard = new();
    private readonly Label deckNameText = new();

    /// <summary>Null shows a card back.</summary>
    public UserDeck? Deck
    {
        get;
        set
        {
            field = value;
            uiCard.Asset = value?.Hero;
            deckNameText.Text = value?.FrontFacingName ?? "";
            deckNameText.Object.Parent!.IsActive = value is not null;
        }
    }

    public SceneObject Build(RectPlacement rect)
    {
        var card = UICardSimple.Build(rect, uiCard).With(Kit.Tag(deckNameText, At(0.5f, 0, 220, 38, y: -30), "tag-violet"));
        card.Add(button);
        card.Add(this);
        return card;
    }

    public void AddOnClickHandler(Action<UserDeck?> onClicked) => button.Clicked += () => onClicked(Deck);
}
