/// <summary>Presents missions that were given or completed.</summary>
public sealed class ClientMissionAwardUI : ClientUIFullScreenSequence
{
    public enum ScreenMode
    {
        Award,
        Complete,
    }

    public ScreenMode screenMode { get; set; }

    public List<ActiveMission> missions { get; set; } = [];
}
