/// <summary>Tells a player without printed cards what scanning them brings.</summary>
public sealed class ScanCardUpsellUI : ClientUIFullScreenSequence
{
    public static bool ShouldShow(bool careAboutScanButtonVisibility) => false;
}
