namespace Tarvel.Infrastructure;

/// <summary>Receives the output of an admin command.</summary>
public abstract class CommandContext
{
    /// <summary>Adds one line of output.</summary>
    public abstract void Log(string text);
}
