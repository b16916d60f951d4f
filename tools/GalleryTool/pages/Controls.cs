/*
 * Shows the kit's controls on one page and then works them as a player would, with one picture
 * during a press and one at the end. Build places the controls by hand and fills the scrolling
 * list with what Row makes. Visit finds its targets by name, so a control renamed in Build must be
 * renamed there too. Its steps build on each other, as the last picture shows what the earlier
 * clicks, drags and typing left behind.
 */
namespace Gallery;

/// <summary>Buttons, sliders, lists and text fields.</summary>
internal sealed class Controls : Page
{
    public override SceneObject Build()
    {
        // One group is shared by the three tabs and is itself a component of the page. Cards
        // starts switched on, and the later click on Heroes moves the choice.
        var tabs = new ToggleGroup();
        // Ten rows of 44, the preferred height that Row gives each. A change to either number or
        // to the loop below must be made in all three places.
        var list = new SceneObject("Content") { Rect = Top(10 * 44), Components = [new VerticalGroup { SpreadsWidth = true }] };
        for (var i = 1; i <= 10; i++)
            list.Add(Row($"Deck {i}"));
        return new("Controls")
        {
            Components = [new Image(UISprites["table"]), tabs],
            Children =
            [
                Kit.Button("Play", At(0, 1, 376, 108, 40, -40), new Button(), "button-play", 60),
                Kit.Button("Gold", At(0, 1, 200, 62, 40, -170), new Button(), "button-gold"),
                Kit.Button("Lacquer", At(0, 1, 200, 62, 250, -170), new Button()),
                Kit.Button("Ember", At(0, 1, 200, 62, 40, -244), new Button(), "button-ember"),
                Kit.Button("Leaf", At(0, 1, 200, 62, 250, -244), new Button(), "button-leaf"),
                Kit.Button("Asleep", At(0, 1, 200, 62, 40, -318), new Button { IsInteractable = false }, "button-gold"),
                Kit.Panel(
                    "Settings",
                    At(0, 1, 360, 330, 490, -40),
                    Kit.Check("Music", At(0, 1, 140, 36, 30, -80), new Toggle { IsOn = true }),
                    Kit.Check("Hints", At(0, 1, 140, 36, 190, -80), new Toggle()),
                    Kit.Slider("Loudness", At(0, 1, 300, 36, 30, -150), new Slider { Value = 0.5f }),
                    Kit.Field("Name", At(0, 1, 300, 44, 30, -210), new TextField { Label = new Label(), Limit = 15 }),
                    Kit.Field("Friend", At(0, 1, 300, 44, 30, -266), new TextField { Label = new Label(), Limit = 15 })
                ),
                Kit.Tab("Cards", At(0, 1, 110, 46, 900, -40), new Toggle { Group = tabs, IsOn = true }),
                Kit.Tab("Heroes", At(0, 1, 110, 46, 1010, -40), new Toggle { Group = tabs }),
                Kit.Tab("Items", At(0, 1, 110, 46, 1120, -40), new Toggle { Group = tabs }),
                Kit.Plate("panel", At(0, 1, 350, 288, 890, -82), Kit.Scroll("List", Fill(20), new ScrollView { Content = list })),
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        // The picture is taken between press and release, since a click would be over before the
        // held look could be seen.
        visitor.Press("Gold");
        visitor.Wait(0.2);
        visitor.TakePicture("a button held");
        visitor.Release();

        visitor.Click("Hints");
        visitor.Click("Heroes");
        visitor.Press("Knob");
        visitor.Move("Knob", 70);
        visitor.Release();
        // Pressing one row and letting go over another drags the list upwards to downwards instead
        // of clicking a row.
        visitor.Press("Deck 4");
        visitor.Move("Deck 1");
        visitor.Release();
        visitor.Wait(2);
        visitor.Click("Name");
        // The click before this gives the field the focus. The name has 8 letters, within the
        // limit of 15.
        visitor.Type("Marrowby");
        visitor.Move("Leaf");
        visitor.Wait(0.1);
        visitor.TakePicture("used");
    }

    /// <summary>
    /// The text also names the row, which is how the visit finds "Deck 4".
    /// </summary>
    private static SceneObject Row(string text) =>
        new(text)
        {
            Components = [new LayoutElement { PreferredHeight = 44 }, new UIEmptyImage(), new Button()],
            Children =
            [
                Kit.Text(text),
                new("Line") { Rect = Bottom(1), Components = [new Image { Color = ((Color)Palette.Hairline) with { A = 0.4f } }] },
            ],
        };
}
