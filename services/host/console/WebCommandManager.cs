using System.Reflection;

namespace Tarvel.Infrastructure;

/// <summary>The commands of the <see cref="WebConsole"/>: all admin commands, and those that need a console user.</summary>
public sealed class WebCommandManager(WebConsole webConsole) : AdminCommandManager
{
    public readonly WebConsole webConsole = webConsole;

    public delegate void WebCommandDelegate(string[] args, WebCommandManager commandManager, WebConsoleUserState userState);

    public delegate void NoArgsWebCommandDelegate(WebCommandManager commandManager, WebConsoleUserState userState);

    /// <summary>All commands, in the order of their registration.</summary>
    public IEnumerable<Command> Commands => commands.Values;

    /// <summary>Returns the command of a name, or null.</summary>
    public Command? Find(string name) => commands.GetValueOrDefault(name);

    protected override Command.CommandDelegate? CreateDelegate(MethodInfo method)
    {
        if (base.CreateDelegate(method) is { } general)
            return general;
        if (Bind<WebCommandDelegate>(method) is { } command)
            return (args, manager, context) => command(args, (WebCommandManager)manager, (WebConsoleUserState)context);
        if (Bind<NoArgsWebCommandDelegate>(method) is { } withoutArguments)
            return (_, manager, context) => withoutArguments((WebCommandManager)manager, (WebConsoleUserState)context);
        return null;
    }
}
