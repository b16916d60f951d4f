/// <summary>An error in a content file, with its location.</summary>
public sealed record ContentProblem(string File, int Line, string Entry, string Argument, string Reason)
{
    public override string ToString() => $"{File}:{Line}: {Entry}{(Argument.Length > 0 ? $", {Argument}" : "")}: {Reason}";
}
