using System.Reflection;
using System.Text.RegularExpressions;

namespace Tarvel.Infrastructure;

/// <summary>Finds the methods marked with <see cref="CommandAttribute"/> and keeps them by name.</summary>
public partial class AdminCommandManager
{
    protected readonly Dictionary<string, Command> commands = [];

    public AdminCommandManager()
    {
        const BindingFlags PublicStatic = BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly;
        foreach (var method in KnownTypes.All.SelectMany(static type => type.GetMethods(PublicStatic)))
        {
            if (method.GetCustomAttribute<CommandAttribute>() is not { } attribute || CreateDelegate(method) is not { } action)
                continue;
            if (!commands.TryAdd(attribute.command, new Command(action, attribute)))
                World.Current.Log.Write(
                    LogType.Error,
                    $"WebConsole: Error, duplicate debug command '{attribute.command}' found. Ignoring."
                );
        }
    }

    /// <summary>Splits a command line at white space. Double quotes keep words together and are removed.</summary>
    public static string[] Tokenise(string commandLine) =>
        [.. TokenPattern().Matches(commandLine).Select(static match => match.Value.Replace("\"", ""))];

    /// <summary>Returns the function that runs a method, or null if its signature fits no command form. Runs during construction.</summary>
    protected virtual Command.CommandDelegate? CreateDelegate(MethodInfo method)
    {
        if (Bind<Command.CommandDelegate>(method) is { } command)
            return command;
        if (Bind<Command.NoArgsCommandDelegate>(method) is { } withoutArguments)
            return (_, manager, context) => withoutArguments(manager, context);
        return null;
    }

    /// <summary>Returns null if the method's signature does not fit.</summary>
    protected static T? Bind<T>(MethodInfo method)
        where T : Delegate => (T?)Delegate.CreateDelegate(typeof(T), method, throwOnBindFailure: false);

    [GeneratedRegex(
        """
            ".*?"|[^\s]+
            """
    )]
    private static partial Regex TokenPattern();
}
