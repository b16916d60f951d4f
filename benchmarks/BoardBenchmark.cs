using System.Diagnostics;
using System.Numerics;
using CardData;
using Desktop;
using Gallery;

/// <summary>
/// Measures the board at 1280×720 with software GL and no frame limit: while new cards are drawn, played and attack,
/// and while it is idle.
/// </summary>
internal static class BoardBenchmark
{
    private const double Step = 1 / 60.0;

    // Counted in frames, so that a slow run shows the same moments as a fast one.
    private const int WarmUpFrames = 160;
    private const int MeasuredFrames = 400;
    private const int IdleFrames = 120;

    public static void Run()
    {
        VirtualScreen.Start();
        using var window = new Window("Measurement");
        using var world = new World(new Clock(runsByItself: true), randomSeed: 1);
        using var current = world.Enter();
        window.Show(world);
        var match = new SampleMatch();
        world.Add(match.Build());
        while (world.Clock.Time < 1 || UICardManager.IsBusy())
            world.Step(Step);

        // The pointer rests in the middle of the window, where it would enlarge a card.
        world.Get<Input>().MovePointer(Vector2.Zero);

        var playedCards = 0;
        var playing = match.Run(PlayCards(match.View, () => playedCards++));
        TimeFrames(world, WarmUpFrames);
        var processorTime = Environment.CpuUsage.TotalTime;
        var milliseconds = TimeFrames(world, MeasuredFrames);
        processorTime = Environment.CpuUsage.TotalTime - processorTime;
        playing.Stop();
        if (playedCards == 0)
            throw new InvalidOperationException("No card was played, so the figures would be those of a board at rest");
        match.View.EndAttack();
        match.View.CloseDialogs();
        for (var frame = 0; frame < 2 * IdleFrames; frame++)
            world.Step(Step);

        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < IdleFrames; frame++)
            world.Step(Step);
        var bytesPerFrame = (double)(GC.GetAllocatedBytesForCurrentThread() - allocated) / IdleFrames;

        // Of all threads together. It depends far less than the frame rate on what else the machine does.
        Figures.Print("processor_ms_per_frame", processorTime.TotalMilliseconds / milliseconds.Count);
        Figures.Print("frames_per_second", 1000 / milliseconds.Average());
        Figures.Print("worst_frame_ms", milliseconds.Max());
        Figures.Print("bytes_per_frame", bytesPerFrame);
    }

    private static List<double> TimeFrames(World world, int count)
    {
        var milliseconds = new List<double>();
        while (milliseconds.Count < count)
        {
            var frameStart = Stopwatch.GetTimestamp();
            world.Step(Step);
            milliseconds.Add(Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds);
        }
        return milliseconds;
    }

    /// <summary>Draws an attack, plays it and discards it, over and over, without the pauses for reading.</summary>
    private static IEnumerator<Wait?> PlayCards(UIGameBoard view, Action onPlayed)
    {
        const int cardID = 99;
        var attacks = CardsAsset.Instance.AllCards.Where(static card => card.IsAttack).ToArray();
        for (var i = 0; ; i++)
        {
            var assetID = attacks[i * 7 % attacks.Length].id;
            var damage = 2 + i % 4;
            yield return new WaitForCallback(done =>
                view.DrawCard(0, cardID, assetID, PlayableStatus.CanPlay, faceUp: false, animate: true, timeScale: 1, done)
            );
            view.ShowCard(0, cardID, assetID, UICardLocation.Hand);
            view.RemoveFromHand(0, cardID);
            yield return Wait.Seconds(0.3f);
            view.BeginAttack(0, cardID, assetID, damage);
            yield return Wait.Seconds(0.3f);
            yield return view.Run(view.AttackOrHeal(1, 0, cardID, assetID, -damage));
            view.UpdateHealth(1, 0, cardID, assetID, -damage);
            view.EndAttack();
            yield return new WaitForCallback(done => view.HideCard(0, cardID, assetID, UICardLocation.DiscardPile, done));
            view.Discard(0, cardID, assetID, onTop: true);
            onPlayed();
        }
    }
}
