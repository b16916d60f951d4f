/// <summary>A hero with its items, or one card, and the buttons of their abilities. Only declared: it shows the card and no buttons yet.</summary>
public sealed class UIHeroDialog() : BoardDialog(UIDialogManager.DialogFlag.HeroDialog)
{
    public void ShowHeroDialog(
        int playerID,
        List<UIHeroDialogData> entries,
        IReadOnlyList<UICardData?>? store,
        Action<int, int>? callback,
        bool canQuit
    ) => Open(playerID, entries[0].m_runtimeCardID, entries[0].m_assetID);

    protected override SceneObject[] BuildContent() => [m_card.Object];
}
