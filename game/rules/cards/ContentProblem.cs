/// <summary>Why an entry of the content cannot be used, and where it stands.</summary>
public sealed record ContentProblem(string File, int Line, string Entry, string Argument, string Reason)
{
    public override string ToString() => $"{File}:{Line}: {Entry}{(Argument.Length > 0 ? $", {Argument}" : "")}: {Reason}";
}
