using System.Text.RegularExpressions;

public sealed class ThreadBudgetTests : IDisposable
{
    private readonly TempFolder root = new();
    private readonly World world = new();

    public ThreadBudgetTests() => world.Enter();

    public void Dispose()
    {
        world.Dispose();
        root.Dispose();
    }

    /// <summary>Each file is given as "path=content". The process itself has two threads.</summary>
    [Theory]
    [InlineData("", null, null)]
    [InlineData("proc/self/limits=Max processes  300  400  processes", 300, 298)]
    [InlineData("proc/self/limits=Max processes  unlimited  unlimited  processes", null, null)]
    [InlineData(
        "proc/self/cgroup=0::/a/b sys/fs/cgroup/a/b/pids.max=max sys/fs/cgroup/a/pids.max=200 sys/fs/cgroup/a/pids.current=50",
        200,
        150
    )]
    [InlineData("proc/self/cgroup=0::/ sys/fs/cgroup/pids.max=2048 sys/fs/cgroup/pids.current=48", 2048, 2000)]
    [InlineData("proc/self/cgroup=8:pids:/x sys/fs/cgroup/pids/pids.max=100 sys/fs/cgroup/pids/pids.current=60", 100, 40)]
    [InlineData(
        "proc/self/limits=Max processes  90  90 proc/self/cgroup=0::/ sys/fs/cgroup/pids.max=99 sys/fs/cgroup/pids.current=20",
        90,
        79
    )]
    public void TheTightestLimitCounts(string files, int? max, int? free)
    {
        var budget = Create(files);
        (budget.Max, budget.CountFree()).ShouldBe((max, free));
    }

    [Theory]
    [InlineData("", 99)]
    [InlineData("proc/self/uid_map=         0          0 4294967295 ", 99)]
    [InlineData("proc/self/uid_map=         0       1000          1\n         1     100000      65536 ", 9)]
    public void OnlyRootOfTheWholeSystemIsFreeOfTheUsersLimit(string userIds, int max) =>
        Create(userIds + "proc/self/limits=Max processes  9  9 proc/self/cgroup=0::/ sys/fs/cgroup/pids.max=99", isRoot: true)
            .Max.ShouldBe(max);

    [Theory]
    [InlineData(ThreadBudget.ReservedThreads + 1, 0, true)]
    [InlineData(ThreadBudget.ReservedThreads, 0, false)]
    [InlineData(ThreadBudget.ReservedThreads + 10, 9, true)]
    [InlineData(ThreadBudget.ReservedThreads + 10, 10, false)]
    public void MatchesLeaveSomeThreadsToTheServerAndARefusalIsLoggedOnce(int free, int matchesWithoutThread, bool hasRoom)
    {
        List<string> log = [];
        world.Log.Written += (_, text, _) => log.Add(text);
        var budget = Create($"proc/self/cgroup=0::/ sys/fs/cgroup/pids.max={1000 + free} sys/fs/cgroup/pids.current=1000");

        for (var i = 0; i < 3; i++)
            budget.HasRoomForMatch(matchesWithoutThread).ShouldBe(hasRoom);

        log.Count.ShouldBe(hasRoom ? 0 : 1);
    }

    private ThreadBudget Create(string files, bool isRoot = false)
    {
        foreach (var thread in (string[])["1", "2"])
            Directory.CreateDirectory(Path.Combine(root.FullName, "proc", "self", "task", thread));
        foreach (var file in Regex.Split(files, " (?=proc/|sys/)").Where(static file => file != ""))
        {
            var (name, content) = (file.Split('=')[0], file.Split('=')[1]);
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(root.FullName, name))!);
            File.WriteAllText(Path.Combine(root.FullName, name), content + "\n");
        }
        return new ThreadBudget(root.FullName, isRoot);
    }
}
