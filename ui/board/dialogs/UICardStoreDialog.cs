using System.Numerics;

/// <summary>Lists cards to be read: a discard pile, or the cards that lie under another.</summary>
public sealed class UICardStoreDialog() : BoardDialog(UIDialogManager.DialogFlag.CardStoreDialog)
{
    public readonly UIBuffLane m_destination = UIBuffLane.OfFaces(cardWidth: 224);

    private readonly DialogFrame frame = new() { Crest = "decks" };

    /// <param name="cards">A null entry is shown face down.</param>
    public void ShowCardStoreDialog(int seat, IReadOnlyList<UICardData?> cards, string title)
    {
        frame.Title = $"{title} ({cards.Count})";
        m_destination.ClearBuffLane();
        foreach (var (index, card) in cards.Index())
            m_destination.AddCard(seat, card?.m_runtimeCardID ?? UIBuffLane.FirstPlaceholderID + index, card?.m_assetID ?? -1);
        Open();
        m_destination.m_helper.SetNormalizedPosition(0);
    }

    public void OnCancelClicked() => CloseDialog();

    protected override SceneObject[] BuildContent()
    {
        var tree = Framed(frame, new Vector2(1180, 584), m_destination.Build(Rects.Fill(), hasBar: true));
        frame.SetButtons(DialogButton.Dismiss("CLOSE", OnCancelClicked));
        return [tree];
    }
}
