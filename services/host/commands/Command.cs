namespace Tarvel.Infrastructure;

/// <summary>An admin command that an <see cref="AdminCommandManager"/> has found.</summary>
public sealed record Command(Command.CommandDelegate commandAction, CommandAttribute commandAttr)
{
    public delegate void CommandDelegate(string[] args, AdminCommandManager commandManager, CommandContext commandContext);

    public delegate void NoArgsCommandDelegate(AdminCommandManager commandManager, CommandContext commandContext);

    public string Name => commandAttr.command;

    public string HelpText => commandAttr.helpText;
}
