using System.Diagnostics;
using System.Globalization;

if (args is not (["tutorial" or "match"] or ["memory", _]))
{
    Console.Error.WriteLine("usage: tools/play-check tutorial | match | memory MATCHES");
    return 2;
}

var elapsed = Stopwatch.StartNew();
try
{
    if (args[0] == "tutorial")
        CheckTutorial();
    else if (args[0] == "match")
        CheckMatch();
    else
        CheckMemory(int.Parse(args[1], CultureInfo.InvariantCulture));
    return 0;
}
catch (Exception exception) when (exception is TimeoutException or InvalidDataException or InvalidOperationException)
{
    Console.Error.WriteLine(exception.Message.Split('\n')[0]); // The rest is output that has been printed already.
    return 1;
}

void CheckTutorial()
{
    using var installation = new Installation(hasClient: true);
    using var display = new XDisplay();
    using var game = new GameProcess("play", Role.NewPlayer, installation.Environment, display);
    game.EnterName("Wrenfield");
    Report($"./play is on the board of the first tutorial, against {game.WaitFor(Milestones.OnBoard)}");
    Report($"The tutorial is won: {game.WaitFor(Milestones.Done)}");
    game.Stop();
}

void CheckMatch()
{
    // The script's own settings would open a fixed port to the network.
    using var installation = new Installation();
    installation.Set("Server", "serverNetworkConfig.json", "listenAddress", "127.0.0.1");
    installation.Set("Server", "serverSystemConfig.json", "advertisedFrontendAddress", "127.0.0.1");
    using var server = new GameProcess("serve", Role.Server, installation.Environment);
    var playerFolder = server.WaitFor("Give your players a copy of").Split(". They join")[0];
    Report("./serve is running");

    using var adaDisplay = new XDisplay();
    using var ada = Join("Ada", adaDisplay);
    using var bobDisplay = new XDisplay();
    using var bob = Join("Bob", bobDisplay);
    ada.EnterName("Ada");
    bob.EnterName("Bob");
    ExpectOpponent(ada, "Bob");
    ExpectOpponent(bob, "Ada");
    Report("Ada and Bob have met in a ranked match");
    Report($"Ada: {ada.WaitFor(Milestones.Done)}");
    Report($"Bob: {bob.WaitFor(Milestones.Done)}");
    adaDisplay.End();
    ada.WaitForEnd();
    bob.Stop();
    server.Stop();

    GameProcess Join(string name, XDisplay display)
    {
        var environment = new Dictionary<string, string?>
        {
            [ProcessShell.DataVariable] = Path.Combine(installation.DataFolder, "..", name),
            [ProcessShell.ConfigVariable] = null,
        };
        return new GameProcess("play", Role.RankedPlayer, environment, display, playerFolder);
    }
}

void CheckMemory(int matchCount)
{
    if (matchCount < MemoryTrend.MinMatches)
        throw new InvalidDataException($"A trend needs at least {MemoryTrend.MinMatches} matches.");

    using var installation = new Installation(hasClient: true);
    using var display = new XDisplay();

    // The software renderer's threads keep the textures of up to 64 earlier passes, which would hide a trend of a few megabytes.
    installation.Environment["LP_NUM_THREADS"] = "0";
    using var game = new GameProcess("play", Role.PracticePlayer, installation.Environment, display);
    game.EnterName("Wrenfield");
    var trend = new MemoryTrend();
    for (var match = 1; match <= matchCount; match++)
        Report(trend.Add(long.Parse(game.WaitFor($"{Milestones.AfterMatch} {match}:"), CultureInfo.InvariantCulture)));
    game.Stop();
    if (!trend.IsFlat)
        throw new InvalidDataException($"The memory grows: {trend}");
    Report($"The memory is flat: {trend}");
}

void Report(string text) => Console.WriteLine($"{elapsed.Elapsed.TotalSeconds, 4:0} s: {text}");

static void ExpectOpponent(GameProcess client, string name)
{
    var opponent = client.WaitFor(Milestones.OnBoard);
    if (!opponent.StartsWith(name, StringComparison.Ordinal))
        throw new InvalidDataException($"The opponent is '{opponent}' instead of {name}");
}
