/// <summary>The starts of the lines with which a process of the game reports to the check.</summary>
internal static class Milestones
{
    public const string Attached = "play-check: attached";
    public const string AskedForName = "play-check: asked for a name";
    public const string OnBoard = "play-check: on the board against";

    /// <summary>Is followed by the number of the match, a colon, and the bytes of the process.</summary>
    public const string AfterMatch = "play-check: after match";
    public const string Done = "play-check: done:";
}
