// Dispatches on the command line: the lone word that FaultServer defines makes this process a game
// server, and otherwise the arguments select a fault run, a tester run or a plain cluster. Exit
// code 2 stands for bad arguments, and 1 for a failure reported by one of the four exception types
// caught here.
if (args is [FaultServer.Command])
    return FaultServer.Run();

const int DefaultPort = 7700;

var command = args is ["faults" or "testers", ..] ? args[0] : null;
// Text that is no number becomes 0, which the range check below rejects, so "faults abc" prints
// the usage, while "faults" alone leaves the list empty and gets the defaults.
int[] numbers = [.. args.Skip(command is null ? 0 : 1).Select(static text => int.TryParse(text, out var number) ? number : 0)];
if (args.Length == 0 || numbers.Length > 2 || numbers.Any(static number => number is <= 0 or > ushort.MaxValue))
{
    Console.Error.WriteLine("usage: tools/cluster N [PORT] | faults [PLAYERS [SECONDS]] | testers [COUNT [MATCHES]]");
    return 2;
}

try
{
    return command switch
    {
        "faults" => RunTest(folder => FaultRun.Run(folder, playerCount: GetNumber(0, 200), playSeconds: GetNumber(1, 30))),
        "testers" => RunTest(folder => TesterRun.Run(folder, testerCount: GetNumber(0, 4), matchCount: GetNumber(1, 10))),
        _ => ClusterCommand.Run(serverCount: numbers[0], backendPort: GetNumber(1, DefaultPort)),
    };
}
catch (Exception exception) when (exception is InvalidDataException or TimeoutException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"FAILED: {exception.Message}");
    return 1;
}

int GetNumber(int index, int ifMissing) => index < numbers.Length ? numbers[index] : ifMissing;

// The folder is kept after a failure, for its logs.
static int RunTest(Action<string> test)
{
    var folder = Directory.CreateTempSubdirectory("duskmire-cluster-");
    Console.WriteLine($"Logs: {Path.Combine(folder.FullName, "logs")}");
    test(folder.FullName);
    folder.Delete(recursive: true);
    return 0;
}
