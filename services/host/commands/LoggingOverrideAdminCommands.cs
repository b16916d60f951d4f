namespace Tarvel.Infrastructure;

/// <summary>The admin commands that change how much a running server logs.</summary>
public static class LoggingOverrideAdminCommands
{
    /// <summary>Takes a level and, optionally, the name of one logger.</summary>
    [Command("setlogginglevel", "Set the logging level to the specified value")]
    public static void SetNetworkLoggingLevel(string[] args, AdminCommandManager commandManager, CommandContext commandContext)
    {
        if (args.Length is not (1 or 2))
        {
            commandContext.Log("Expected 1/2 arguments - [logger] [logLevel]");
        }
        else if (!Enum.TryParse<LogType>(args[0], ignoreCase: true, out var level))
        {
            commandContext.Log($"Unknown log level: {args[0]}");
        }
        else if (args.Length == 1)
        {
            Logging.OverrideLoggingLevel = level;
            commandContext.Log($"Set override logging level to {level}");
        }
        else if (Logging.OverrideLoggingLevelFilter(args[1], level))
        {
            commandContext.Log($"Set {args[1]} logging level to {level}");
        }
    }

    [Command("setenginenetlogginglevel", "Set the network logging level for Engine's network subsystem to the specified value")]
    public static void SetNetworkLoggingLevelEngine(string[] args, AdminCommandManager commandManager, CommandContext commandContext)
    {
        if (args.Length != 1)
        {
            commandContext.Log("Expected one argument of the EngineNet log level to select");
        }
        else if (!Enum.TryParse<LogFilter.FilterLevel>(args[0], ignoreCase: true, out var level))
        {
            commandContext.Log($"Unknown EngineNet log level: {args[0]}");
        }
        else
        {
            LogFilter.Instance.CurrentLogLevel = level;
            commandContext.Log($"Set EngineNet logging level to {level}");
        }
    }
}
