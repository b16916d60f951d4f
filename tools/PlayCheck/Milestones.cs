/// <summary>The starts of the lines with which a process of the game reports to the check.</summary>
internal static class Milestones
{
    public const string Attached = "play-check: attached";
    public const string AskedForName = "play-check: asked for a name";
    public const string OnBoard = "play-check: on the board against";
    public const string Done = "play-check: done:";
}
