/// <summary>A card that offers its abilities in a dialog.</summary>
public sealed class UIHeroDialogData
{
    public int m_runtimeCardID = -1;
    public int m_assetID = -1;

    /// <summary>One button for each; absent for none.</summary>
    public List<AbilityInfo>? m_abilityList;
}
