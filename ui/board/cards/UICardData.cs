/// <summary>Names a card of one player for widgets and dialogs. Both ids are -1 when not given.</summary>
public class UICardData(int runtimeCardID = -1, int assetID = -1)
{
    public int m_runtimeCardID = runtimeCardID;
    public int m_assetID = assetID;

    public static UICardData From(ICard card) => new(card.ID, card.AssetID);
}
