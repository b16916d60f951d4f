namespace Tarvel.Infrastructure;

/// <summary>
/// Makes a public static method an admin command. Its parameters are those of <see cref="Command.CommandDelegate"/> or
/// <see cref="Command.NoArgsCommandDelegate"/>, or, for a command of the web console, of a delegate in <see cref="WebCommandManager"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string command, string helpText) : Attribute
{
    public readonly string command = command;
    public readonly string helpText = helpText;
}
