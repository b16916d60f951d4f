using static ClientUIMentorMessaging;

/// <summary>Walks the player from the main menu to the deck list, pointing at what to press. Leaving that way ends it.</summary>
public sealed class ClientDeckTutorial : ClientUIController
{
    private const int DecksOptionNumber = 1;

    private Routine? walk;
    private SceneObject? highlight;

    private static ClientUI UI => ClientUI.Instance;

    public void DebugShow()
    {
        walk?.Stop();
        RemoveHighlight();
        walk = Run(Walk());
    }

    private IEnumerator<Wait?> Walk()
    {
        var menu = UI.SwitchScreen<ClientMainMenuUI>()!;
        var mentor = UI.RunSequence<ClientUIMentorMessaging>(static mentor =>
        {
            mentor.AddMessage("You got a great new card in your booster pack: Shatter Flame!", MessageAnchor.BottomLeft);
            mentor.AddMessage("Let\u2019s add it to your Mountain Deck", MessageAnchor.BottomRight);
        })!;
        yield return Wait.Until(() => mentor.IsDone);

        Highlight(menu.CollectionsButton);
        yield return Wait.Until(() => !menu.IsLive);
        RemoveHighlight();
        if (UI.CurrentScreen is not ClientCollectionUI collection || collection.GetMenuOptionButton(DecksOptionNumber) is not { } decks)
            yield break;

        yield return null;
        var button = Highlight(decks).Add(new Button { Colors = null, OnClick = OpenDeckList });
        button.Object.Add(new UIEmptyImage());
        yield return Wait.Until(() => !collection.IsLive);
        RemoveHighlight();
    }

    private void OpenDeckList()
    {
        RemoveHighlight();
        ClientSelectDeckUI.ConfigureAndShow(ClientSelectDeckUI.SelectDeckUIOptions.AllowEdit, null);
    }

    /// <summary>Lays a halo and an arrow over a control, on a layer above the screens.</summary>
    private SceneObject Highlight(SceneObject control)
    {
        var size = control.Rect.Local.Size;
        var arrow = Kit.Icon("pointer", Rects.At(0.5f, 0, 64, 80, y: -56));
        highlight = new SceneObject("Highlight")
        {
            Rect = Rects.Center(size.X, size.Y),
            Children = [Kit.Halo(Rects.Fill(-18), Palette.Gold), arrow],
        };
        UIRoot.Instance.SharedCanvas(UILayers.Effects).Add(highlight).Placement.Position = control.Rect.Center;
        return highlight;
    }

    private void RemoveHighlight()
    {
        highlight?.Destroy();
        highlight = null;
    }
}
