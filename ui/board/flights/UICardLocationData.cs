/// <summary>A place on the board. The player is a screen seat; the ids name a card in a hand or lane, and are -1 otherwise.</summary>
public sealed class UICardLocationData(
    int seat = -1,
    int runtimeID = -1,
    int assetID = -1,
    UICardLocation location = UICardLocation.Unknown
)
{
    public int m_playerID = seat;
    public int m_runtimeID = runtimeID;
    public int m_assetID = assetID;
    public UICardLocation m_location = location;
}
