/// <summary>Asks for a hero, who is picked on the board.</summary>
public sealed class UIPickHeroDialog() : PickOnBoardDialog(UIDialogManager.DialogFlag.PickHeroDialog)
{
    private const int NoHero = -1;

    private int m_selectedhero = NoHero;
    private Action<int>? m_OkCallback;

    /// <param name="players">The seats that may be picked.</param>
    /// <param name="onOK">Gets the picked seat.</param>
    public void ShowHeroDialog(int seat, int runtimeID, int assetID, int[] players, Action<int> onOK)
    {
        m_OkCallback = onOK;
        m_selectedhero = NoHero;
        question.Text = "Choose 1 hero";
        Open(seat, runtimeID, assetID, players);
        UIManager.HighlightHeroes(players);
        Block(blocksLane: static _ => true, blocksHero: seat => !m_availableplayers.Contains(seat));
    }

    public void OnClickedHeroCard(int seat, int runtimeID, int assetID)
    {
        m_selectedhero = m_selectedhero == seat ? NoHero : seat;
        Refresh();
    }

    public override void Refresh()
    {
        UIManager.ClearAllHeroToggles();
        UIManager.ShowHeroToggle(m_selectedhero, true);
        m_buttonOK.IsInteractable = m_selectedhero != NoHero;
        hint.Text = UIManager.GetHero(m_selectedhero)?.GetAsset() is { } hero
            ? $"You have chosen {hero.frontFacingName}."
            : "Click a hero on the left.";
    }

    public override void CloseDialog()
    {
        base.CloseDialog();
        UIManager.HighlightHeroes([]);
    }

    public override void OnOkClicked()
    {
        CloseDialog();
        m_OkCallback?.Invoke(m_selectedhero);
    }
}
