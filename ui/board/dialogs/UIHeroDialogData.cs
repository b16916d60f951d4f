/// <summary>A card that offers its abilities in a dialog.</summary>
public sealed class UIHeroDialogData
{
    public int m_runtimeCardID = -1;
    public int m_assetID = -1;

    /// <summary>The abilities, each of which gets a button. Null for none.</summary>
    public List<AbilityInfo>? m_abilityList;
}
