/// <summary>An index into <see cref="ClientLobbyFormationWorldMap.destinations"/>.</summary>
public enum WorldMapDestination
{
    None,
    Gloomfen,
    AnvilPeaks,
    Fernhollow,
    BrassDunes,
    GaleIsle,
    MoonlitHeights,
}
