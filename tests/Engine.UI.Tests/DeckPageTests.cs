using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>One page with every control, driven as a player would: find a card, drag it from the library into the deck, save.</summary>
public class DeckPageTests
{
    [Fact]
    public void APlayerBuildsADeck()
    {
        var deck = new DeckPage();
        using var page = new Page(deck.Build());
        page.World.Get<Pointers>().DragThreshold = 5;
        page.Step();
        deck.Library.Children.Count(card => card.IsActive).ShouldBe(12);

        // The search filters as each letter is typed, and so does the tab.
        page.Click(deck.Search.Object);
        page.Type("ember");
        deck.Visible.ShouldBe(["Ember 1", "Ember 4", "Ember 7", "Ember 10"]);
        page.Type("", Key.Escape);
        page.Click(deck.Rare.Object);
        deck.Visible.ShouldBe(["Ember 1", "Gale 3", "Fern 5", "Ember 7", "Gale 9", "Fern 11"]);
        page.Click(deck.All.Object);

        // A vertical drag scrolls the list, and not the horizontal view around it.
        var list = deck.Library.Rect.AnchoredPosition;
        page.Drag(new Vector2(60, 50), new Vector2(62, 120));
        deck.Library.Rect.AnchoredPosition.Y.ShouldBeGreaterThan(list.Y + 40);
        deck.Shelf.Rect.AnchoredPosition.X.ShouldBe(0);
        for (var i = 0; i < 50; i++)
            page.Step();

        // A sideways drag lifts the card and drops it on the deck.
        var card = deck.Library.Children[5];
        var from = Page.At(card);
        page.Drag(from, from + new Vector2(60, 5), letGo: false);
        deck.Ghost.Object.IsActiveInScene.ShouldBeTrue();
        page.Input.MovePointer(new Vector2(300, 150));
        page.Step();
        page.Release(new Vector2(300, 150));
        deck.Ghost.Object.IsActiveInScene.ShouldBeFalse();
        deck.Counter.Text.ShouldBe("<b>0</b> cards"); // it is still on its way

        for (var i = 0; i < 15; i++)
            page.Step();
        deck.Counter.Text.ShouldBe("<b>0</b> cards");
        page.Step();
        deck.Counter.Text.ShouldBe("<b>1</b> cards");
        deck.Cards.ShouldBe(["Gale 6"]);

        page.Drag(new Vector2(225, 20), new Vector2(275, 20));
        deck.Copies.Value.ShouldBe(2);
        page.Click(deck.Save.Object);
        deck.Saved.ShouldBe("2 x Gale 6");
    }

    private sealed class DeckPage
    {
        public readonly List<string> Cards = [];
        public readonly Label Ghost = new() { ReceivesPointer = false };
        public readonly Label Counter = new("<b>0</b> cards") { Alignment = TextAlignment.UpperCenter };
        public readonly Slider Copies = new()
        {
            Minimum = 1,
            Maximum = 3,
            HasWholeSteps = true,
        };
        public readonly Button Save = new();
        public readonly Toggle All = new() { IsOn = true };
        public readonly Toggle Rare = new();
        public SceneObject Library = null!;
        public SceneObject Shelf = null!;
        public TextField Search = null!;
        public string? Saved;
        private ScrollView scroller = null!;
        private Animator flight = null!;
        private string flying = "";

        public IEnumerable<string> Visible => Library.Children.Where(card => card.IsActive).Select(card => card.Name);

        public SceneObject Build()
        {
            var tabs = new ToggleGroup();
            All.Group = tabs;
            Rare.Group = tabs;
            All.OnChange = Rare.OnChange = isOn =>
            {
                if (isOn)
                    Filter();
            };
            Save.OnClick = () => Saved = $"{Copies.Value} x {string.Join(", ", Cards)}";

            var text = new Label();
            var flyer = Center(80, 20);
            Library = new("Library")
            {
                Rect = Top(0),
                Components =
                [
                    new VerticalGroup
                    {
                        SetsHeight = false,
                        SpreadsWidth = true,
                        Spacing = 2,
                    },
                    new SizeFitter { Height = Fit.Preferred },
                ],
                Children =
                [
                    .. Enumerable
                        .Range(1, 12)
                        .Select(i =>
                            Card(
                                i % 3 == 1 ? $"Ember {i}"
                                : i % 3 == 0 ? $"Gale {i}"
                                : $"Fern {i}"
                            )
                        ),
                ],
            };
            Shelf = new("Shelf")
            {
                Rect = Stretch(width: 2),
                Children =
                [
                    new("Window")
                    {
                        Rect = Stretch(width: 0.5f),
                        Components = [new Image(), new RectMask(), scroller = new ScrollView { Content = Library }],
                        Children = [Library],
                    },
                ],
            };
            return new("Deck page")
            {
                Components = [tabs],
                Children =
                [
                    new("Left")
                    {
                        Rect = Fill(0, 60, 200, 0),
                        Components =
                        [
                            new Image(),
                            new RectMask(),
                            new ScrollView
                            {
                                Content = Shelf,
                                IsHorizontal = true,
                                IsVertical = false,
                            },
                        ],
                        Children = [Shelf],
                    },
                    new("Search")
                    {
                        Rect = At(0, 1, 200, 30),
                        Components = [new Image(), Search = new TextField { Label = text, OnChange = _ => Filter() }],
                        Children = [new("Text") { Components = [text] }],
                    },
                    new("All") { Rect = At(0, 1, 100, 30, 0, -30), Components = [new Image(), All] },
                    new("Rare") { Rect = At(0, 1, 100, 30, 100, -30), Components = [new Image(), Rare] },
                    new("Deck")
                    {
                        Rect = At(1, 1, 200, 250),
                        Components = [new Image(), new DropArea(Take)],
                        Children =
                        [
                            new("Counter") { Components = [Counter] },
                            new("Flyer")
                            {
                                Rect = flyer,
                                Components =
                                [
                                    flight = new Animator
                                    {
                                        Clips =
                                        [
                                            new("Land")
                                            {
                                                Tracks = [Move(flyer, (0, Vector2.Zero), (0.3f, new Vector2(0, 100), Ease.Out))],
                                                Events = [(0.3f, Add)],
                                            },
                                        ],
                                    },
                                ],
                            },
                        ],
                    },
                    new("Copies") { Rect = At(0, 0, 100, 40, 200), Components = [new Image(), Copies] },
                    new("Save") { Rect = At(1, 0, 90, 40), Components = [new Image(), Save] },
                    new("Ghost")
                    {
                        Rect = Center(80, 20),
                        IsActive = false,
                        Components = [Ghost],
                    },
                ],
            };
        }

        private SceneObject Card(string name) =>
            new(name)
            {
                Rect = Top(30),
                Components = [new Image(), new CardDrag(this)],
                Children = [new("Name") { Components = [new Label(name)] }],
            };

        private void Filter()
        {
            foreach (var card in Library.Children)
                card.IsActive =
                    card.Name.StartsWith(Search.Text, StringComparison.OrdinalIgnoreCase) && (!Rare.IsOn || card.SiblingIndex % 2 == 0);
        }

        private void Take(SceneObject card)
        {
            flying = card.Name;
            flight.Play("Land");
        }

        private void Add()
        {
            Cards.Add(flying);
            Counter.Text = $"<b>{Cards.Count}</b> cards";
        }

        /// <summary>Lifts the card on a sideways drag, and passes a vertical drag on to the list.</summary>
        private sealed class CardDrag(DeckPage deck) : Component, IDragMayBegin, IBeginDrag, IDrag, IEndDrag, IPointerUp, IPointerDown
        {
            private bool isLifted;

            public void OnPointerDown(PointerEvent pointer) { }

            public void OnPointerUp(PointerEvent pointer) => deck.Ghost.Object.IsActive = false;

            public void OnDragMayBegin(PointerEvent pointer) => deck.scroller.OnDragMayBegin(pointer);

            public void OnBeginDrag(PointerEvent pointer)
            {
                var way = pointer.Position - pointer.PressPosition;
                isLifted = MathF.Abs(way.X) > MathF.Abs(way.Y);
                if (!isLifted)
                    deck.scroller.OnBeginDrag(pointer);
                deck.Ghost.Text = Object.Name;
                deck.Ghost.Object.IsActive = isLifted;
            }

            public void OnDrag(PointerEvent pointer)
            {
                if (isLifted)
                    deck.Ghost.Rect.Position = new Vector3(pointer.Position, 0);
                else
                    deck.scroller.OnDrag(pointer);
            }

            public void OnEndDrag(PointerEvent pointer)
            {
                if (!isLifted)
                    deck.scroller.OnEndDrag(pointer);
            }
        }

        private sealed class DropArea(Action<SceneObject> take) : Component, IDrop
        {
            public void OnDrop(PointerEvent pointer) => take(pointer.Dragged!);
        }
    }
}
