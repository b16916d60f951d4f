using System.Diagnostics;

/// <summary>
/// A crowd of friends logs in and out again and again: first on one server with the mocks, then on two with the backend.
/// Servers, backend and clients share this process and its memory. It takes a few minutes.
/// </summary>
internal static class FriendsBenchmark
{
    private const int Players = 1000;
    private const int FriendsEach = 50;
    private const int Rounds = 10;
    private const double BytesPerMegabyte = 1 << 20;

    public static void Run()
    {
        Measure("mocks", usesBackend: false);
        Measure("backend", usesBackend: true);
    }

    private static void Measure(string name, bool usesBackend)
    {
        using var crowd = new FriendCrowd(Players, FriendsEach, usesBackend);
        List<double> megabytes = [];
        var subscriptionsLeft = 0;
        for (var round = 1; round <= Rounds; round++)
        {
            var watch = Stopwatch.StartNew();
            crowd.LogIn();
            crowd.LogOut();
            subscriptionsLeft += crowd.SubscriptionCount;
            crowd.Cluster.LogLines.Clear();
            megabytes.Add(GC.GetTotalMemory(forceFullCollection: true) / BytesPerMegabyte);
            Console.WriteLine($"  {name}, round {round}: {watch.Elapsed.TotalSeconds:F1} s, {megabytes[^1]:F1} MB afterwards");
        }

        crowd.Cluster.Errors.Take(5).ToList().ForEach(Console.Error.WriteLine);
        Figures.Print($"{name}_errors", crowd.Cluster.Errors.Count);
        Figures.Print($"{name}_subscriptions_left", subscriptionsLeft);
        Figures.Print($"{name}_growth_mb", megabytes[^1] - megabytes[0]);
    }
}
