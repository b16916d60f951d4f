/// <summary>Spreads simulated matches over all cores. Each worker has a world of its own.</summary>
public static class ParallelMatches
{
    /// <summary>Calls <paramref name="play"/> once for each match number from 0, on several threads.</summary>
    public static void Play(CardsAsset cards, int count, Action<int> play) =>
        RunWorkers(
            cards,
            count,
            (_, numbers) =>
            {
                foreach (var number in numbers)
                    play(number);
            }
        );

    /// <summary>Calls <paramref name="work"/> once for each worker, with its world and its share of the match numbers.</summary>
    public static void RunWorkers(CardsAsset cards, int count, Action<World, IEnumerable<int>> work)
    {
        var workers = Environment.ProcessorCount;
        Parallel.For(
            0,
            workers,
            worker =>
            {
                using var world = new World();
                using var current = world.Enter();
                CardsAsset.Use(world, cards);
                work(world, Enumerable.Range(0, count).Where(number => number % workers == worker));
            }
        );
    }
}
