/// <summary>What <see cref="StartupHook"/> does inside a process of the game.</summary>
internal enum Role
{
    NewPlayer,
    RankedPlayer,
    PracticePlayer,
    Server,
}
