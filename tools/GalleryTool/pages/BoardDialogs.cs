namespace Gallery;

/// <summary>The board's pickers and messages. The buttons at the left open them.</summary>
public sealed class BoardDialogs : Page
{
    private static readonly (string Name, Action<SampleMatch> Open)[] Dialogs =
    [
        ("Element", static match => UIManager.ShowPickElementDialog(0, 1, CardOf(match), static _ => { })),
        ("Family", static match => UIManager.ShowPickFamilyDialog(0, 1, CardOf(match), static _ => { })),
        ("Category", static match => UIManager.ShowPickCardCategoryDialog(0, 1, CardOf(match), static _ => { })),
        (
            "Error",
            static match => UIManager.ShowPlayerErrorDialog(0, 1, CardOf(match), "Cannot play", "You have no action left for it.", null)
        ),
        ("Pile", static _ => UIManager.OnDiscardPileClicked(1)),
        (
            "Reveal",
            static match => UIManager.ShowPublicKnowledgeDialog(0, 1, CardOf(match), [.. match.Sides[1].hand.Select(UICardData.From)], null)
        ),
        ("Forfeit", static _ => UIManager.ForceQuitButtonClicked()),
        ("Turn", static _ => UIManager.ShowPlayerInfoDialog(PlayerInfoMessages.YourTurn)),
    ];

    public static IEnumerable<string> Names => Dialogs.Select(static dialog => dialog.Name);

    public override SceneObject Open() => Build();

    public override SceneObject Build() => new SampleMatch { HandCount = 5 }.BuildWithButtons(Dialogs, top: 128, buttonHeight: 36);

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(1);
        visitor.Click("Element");
        visitor.Wait(0.4);
        visitor.Click("Fire");
        visitor.Wait(0.2);
        visitor.TakePicture("element");
    }

    private static int CardOf(SampleMatch match) => match.Sides[0].hand[0].AssetID;
}
