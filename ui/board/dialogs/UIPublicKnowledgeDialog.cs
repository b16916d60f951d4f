using System.Numerics;

/// <summary>Reveals cards to the player: turns the first one over, scrolls past the others and closes by itself.</summary>
public sealed class UIPublicKnowledgeDialog() : BoardDialog(UIDialogManager.DialogFlag.PublicKnowledgeDialog)
{
    private const float TurnSeconds = 1.2f;

    private readonly DialogFrame frame = new() { Title = "Revealed", Crest = "eye" };
    private readonly UIBuffLane m_cardview = UIBuffLane.OfFaces(cardWidth: 200);
    private Action? m_Callback;

    public void OpenDialog(int seat, int runtimeID, int assetID, IReadOnlyList<UICardData> cards, Action? callback)
    {
        m_Callback = callback;
        m_cardview.ClearBuffLane();
        foreach (var card in cards)
            m_cardview.AddCard(seat, card.m_runtimeCardID, card.m_assetID);
        Open(seat, runtimeID, assetID);
        Run(TurnFirstCard());
    }

    public override void CloseDialog()
    {
        m_cardview.ClearBuffLane();
        CloseAndCall(ref m_Callback);
    }

    protected override SceneObject[] BuildContent() =>
        [FramedWithCard(frame, new Vector2(900, 470), m_cardview.Build(Rects.Fill(0, 0, 0, -66)))];

    private IEnumerator<Wait?> TurnFirstCard()
    {
        var m_animatedcard = m_cardview.GetCardsInLane().FirstOrDefault();
        yield return Run(Tween.Over(TurnSeconds, t => m_animatedcard?.Placement.LocalScale = new Vector3(Ease.Out.At(t * 3), 1, 1)));
        yield return Run(OnTurnAnimFinish());
        CloseDialog();
    }

    private IEnumerator<Wait?> OnTurnAnimFinish()
    {
        var seconds = Math.Clamp(m_cardview.GetNumCardsInLane() * 0.15f + 0.25f, 0.25f, 1.5f);
        m_cardview.ScrollToRightEdge(seconds);
        yield return Wait.Seconds(seconds + 0.1f);
    }
}
