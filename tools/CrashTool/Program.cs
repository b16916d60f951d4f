// Runs the crash test, or, given the serve command and a number, the server that the test kills,
// so one program provides both processes.
if (args is [CrashServer.Command, var fillsDiskAt])
    return CrashServer.Run(int.Parse(fillsDiskAt));

var kills = 200;
var seed = 1;
if (args.Length > 2 || (args.Length > 0 && !int.TryParse(args[0], out kills)) || (args.Length > 1 && !int.TryParse(args[1], out seed)))
{
    Console.Error.WriteLine("usage: tools/crash [KILLS [SEED]]");
    return 2;
}

using var test = new CrashTest(seed);
try
{
    test.Run(kills);
    return 0;
}
catch (Exception exception) when (exception is InvalidDataException or TimeoutException)
{
    // A failed check or a timeout gives 1, wrong arguments 2.
    Console.Error.WriteLine($"FAILED: {exception.Message}");
    return 1;
}
