/*
 * Renders the faces of the cards, builds target sets from them and plays synthetic clips to the
 * recognition engine, comparing what it reports with the known truth. Accuracy runs in parallel,
 * with a rig and a tally of its own for each share of the faces, and Run adds the tallies up
 * afterwards. Further passes read tags under set conditions and look for false finds on an empty
 * table. Real-time measurement comes last, when the parallel work is done and cannot slow it.
 * Errors noted by a rig in the accuracy and tag passes end the benchmark with an exception.
 */
using System.Diagnostics;
using SkiaSharp;
using Tarvel.Vision;
using VisionTool;

/// <summary>
/// Films every card with all cards as targets. Accuracy is measured on repeatable clips with the engine inline; times are
/// measured in real time, with the camera and the engine on their threads.
/// </summary>
internal static class VisionBenchmark
{
    private const int AccuracyThreads = 3;
    private const int FramesPerClip = 18;
    private const int CardsPerCondition = 20;
    private const int FramesPerCondition = 45;
    private const int TimedClips = 12;
    private const double TimedClipSeconds = 1.5;
    private const int EmptyClips = 6;

    public static void Run()
    {
        var cards = PrintableCard.ListAll(Application.FindContent());
        var faces = FaceRenderer.Render(cards);
        var sets = TargetSetBuilder.Build(cards, faces);
        var all = faces.Select(static face => (face.Key, face.Value)).ToArray();

        // The extra one keeps the number of shares within the thread count: 61 faces give 21, 21
        // and 19, where chunks of 20 would leave a fourth share with one face.
        var shares = all.Chunk(all.Length / AccuracyThreads + 1).Index();
        // The seeds of the shares lie 1000 apart, so they film different clips as long as a share
        // needs fewer than that. The order of the tallies does not matter, because they are merely
        // summed.
        var tallies = shares.AsParallel().Select(share => MeasureAccuracy(share.Item, sets, seed: share.Index * 1000)).ToList();
        // The order must be kept here, because the results are paired with the conditions by
        // position when they are printed.
        var conditions = ScanCondition.All.AsParallel().AsOrdered().WithDegreeOfParallelism(AccuracyThreads);
        var reads = conditions.Select(condition => CountTags(condition, all, sets)).ToList();
        var onEmptyTable = CountOnEmptyTable(sets);
        var (tagMilliseconds, mainThreadMilliseconds, profile) = MeasureTimes(all, sets);

        var inView = tallies.Sum(static tally => tally.CardsInView);
        var errors = tallies.SelectMany(static tally => tally.CornerErrors).Order().ToList();
        Figures.Print("cards_in_view", inView);
        Figures.Print("recognised_share", tallies.Sum(static tally => tally.Recognised) / (double)inView);
        Figures.Print("tag_read_share", tallies.Sum(static tally => tally.TagsRead) / (double)inView);
        foreach (var (condition, read) in ScanCondition.All.Zip(reads))
            Figures.Print($"tag_read_share_{condition.Name}", read.Right / (double)CardsPerCondition);
        Figures.Print("wrong_cards", tallies.Sum(static tally => tally.WrongTracks.Count));
        Figures.Print("wrong_tags", tallies.Sum(static tally => tally.WrongTags) + reads.Sum(static read => read.Wrong));
        Figures.Print("tags_under_thumb", tallies.Sum(static tally => tally.TagsUnderThumb));
        Figures.Print("cards_on_empty_table", onEmptyTable);
        Figures.Print("corner_error_px", errors.Average());
        // The errors are sorted, so with 1,000 of them this takes the one at index 990.
        Figures.Print("corner_error_p99_px", errors[errors.Count * 99 / 100]);
        Figures.Print("tag_ms", tagMilliseconds.Average());
        Figures.Print("tag_max_ms", tagMilliseconds.Max());
        Figures.Print("main_thread_ms", mainThreadMilliseconds);
        // The names come from the engine's own profile; a section it did not report would make the
        // lookup throw.
        Figures.Print("search_ms", profile["recognition"]);
        Figures.Print("tracking_ms", profile["tracking"]);
    }

    private static Tally MeasureAccuracy((string, SKImage)[] faces, List<PreloadedTargetSet> sets, int seed)
    {
        var source = new TableSource(new TableScene());
        var camera = source.GetIntrinsics(VisionClip.Width, VisionClip.Height);
        using var rig = new ScanRig(source, sets);
        var tally = new Tally();
        // Seed 0 belongs to the first share, so one thread at most writes the picture.
        var wantsPicture = seed == 0;
        var next = 0;
        while (next < faces.Length)
        {
            // A step on an empty table separates the clips, and the tags gathered so far are
            // dropped.
            source.Scene = new TableScene();
            rig.Step();
            rig.Tags.Clear();
            // The clip lasts one frame longer than it is played, so its last frame still lies
            // within the time for which the cards were placed.
            var duration = (FramesPerClip + 1) * ScanRig.FrameSeconds;
            // A clip with three cards takes two faces. If just one is left in the share, the index
            // wraps round and the first face is filmed again.
            var clip = new VisionClip(seed++, () => faces[next++ % faces.Length], camera, rig.FrameTime, duration, hasObstacles: true);
            source.Scene = clip.Scene;
            PlayClip(rig, clip, camera, tally);
            // The picture waits for a clip with several cards.
            if (!wantsPicture || clip.Cards.Count == 1)
                continue;
            SavePicture(rig, source);
            wantsPicture = false;
        }
        return rig.Errors.TryPeek(out var error) ? throw new InvalidOperationException(error) : tally;
    }

    private static void PlayClip(ScanRig rig, VisionClip clip, CameraIntrinsics camera, Tally tally)
    {
        // A card that is not wholly in view in some frame leaves this set for good, so the shares
        // rest on cards that could be seen throughout the clip.
        var inView = clip.Cards.ToHashSet();
        var cardOfTrack = new Dictionary<TrackingId, VisionClip.Card>();
        var read = new HashSet<VisionClip.Card>();
        for (var frame = 0; frame < FramesPerClip; frame++)
        {
            // Tags pile up in the rig during a clip; the old count lets the loop below look at the
            // new ones alone.
            var earlierTags = rig.Tags.Count;
            rig.Step();
            inView.RemoveWhere(card => !VisionClip.IsWhollyInView(TruthOf(card)));
            foreach (var sighting in rig.Tracked)
            {
                // The name is not enough, as a clip may show the same face twice. The outline must
                // also lie where the card really is.
                var card = clip.Cards.FirstOrDefault(card =>
                    card.Name == sighting.Target.Name && TruthOf(card).IsAtSamePlace(sighting.Outline)
                );
                if (card is null)
                    tally.WrongTracks.Add(sighting.Id);
                else
                    cardOfTrack[sighting.Id] = card;
                if (card is not null && inView.Contains(card))
                    tally.CornerErrors.AddRange(sighting.CornerErrors(TruthOf(card)));
            }
            foreach (var (id, name, tag) in rig.Tags.Skip(earlierTags))
            {
                // A reading is right if a card has both this name and this tag, and if its track
                // was not matched to another card before. A track without a known card gets the
                // benefit of the doubt.
                var card = clip.Cards.FirstOrDefault(card => card.Name == name && card.Tag == tag);
                if (card is null || cardOfTrack.GetValueOrDefault(id, card) != card)
                {
                    tally.WrongTags++;
                    continue;
                }
                read.Add(card);
                // Counts readings, not cards, made while a finger still covers part of the card.
                if (card.OnTable.FingersAt(rig.FrameTime).Count > 0)
                    tally.TagsUnderThumb++;
            }
        }

        // A card counts as recognised if it is being tracked at the end of its clip.
        var tracked = rig.Tracked.Select(sighting => cardOfTrack.GetValueOrDefault(sighting.Id)).ToList();
        // Tracks that matched no card gave a null above, which equals no card in view, so they add
        // nothing to the recognised ones.
        tally.CardsInView += inView.Count;
        tally.Recognised += inView.Count(tracked.Contains);
        tally.TagsRead += inView.Count(read.Contains);
        foreach (var card in inView.Where(card => !read.Contains(card)))
            Console.WriteLine(
                $"{card.Name}: {(tracked.Contains(card) ? "no tag" : "not recognised")}, {clip.Scene.GlareAt(rig.FrameTime)}"
            );

        // The outline has a value because the clip starts at the rig's current frame time, and a
        // card has a pose from then on.
        Outline TruthOf(VisionClip.Card card) => card.OnTable.OutlineAt(rig.FrameTime, camera)!.Value;
    }

    /// <summary>Films single cards until their tags are read, also under a thumb.</summary>
    private static (int Right, int Wrong) CountTags(ScanCondition condition, (string, SKImage)[] faces, List<PreloadedTargetSet> sets)
    {
        var source = new TableSource(new TableScene());
        var camera = source.GetIntrinsics(VisionClip.Width, VisionClip.Height);
        using var rig = new ScanRig(source, sets);
        Tracking2dBehaviour.Instance.maxConcurrentInstances = 1;
        var (right, wrong) = (0, 0);
        for (var i = 0; i < CardsPerCondition; i++)
        {
            source.Scene = new TableScene();
            rig.Step(2);
            rig.Tags.Clear();
            // Spreads the picks evenly over the faces: of 60, it takes 0, 3, 6 and so on up to 57.
            // Faces and seeds are the same for all conditions, which makes their shares
            // comparable.
            var face = faces[i * faces.Length / CardsPerCondition];
            var duration = (FramesPerCondition + 1) * ScanRig.FrameSeconds;
            var clip = new VisionClip(i, () => face, camera, rig.FrameTime, duration, condition: condition);
            source.Scene = clip.Scene;
            // Stops at the first reading, right or wrong. A card without one after 45 frames
            // counts as neither.
            for (var frame = 0; frame < FramesPerCondition && rig.Tags.Count == 0; frame++)
                rig.Step();
            right += rig.Tags.Count(read => read.Tag == clip.Cards[0].Tag);
            wrong += rig.Tags.Count(read => read.Tag != clip.Cards[0].Tag);
        }
        return rig.Errors.TryPeek(out var error) ? throw new InvalidOperationException(error) : (right, wrong);
    }

    private static void SavePicture(ScanRig rig, TableSource source)
    {
        var frame = new RgbaImage(VisionClip.Width, VisionClip.Height);
        source.TryRead(rig.FrameTime, frame);
        foreach (var sighting in rig.Tracked)
            OutlinePicture.Draw(
                frame,
                sighting.Outline,
                $"{sighting.Target.Name}  tag {rig.Tags.Find(read => read.Id == sighting.Id)?.Tag:X12}"
            );
        var path = Path.GetFullPath("artifacts/vision/outlines.png");
        frame.SavePng(path);
        Console.WriteLine(path);
    }

    private static int CountOnEmptyTable(List<PreloadedTargetSet> sets)
    {
        var source = new TableSource(new TableScene());
        using var rig = new ScanRig(source, sets);
        var found = 0;
        // There is no card on the table, so whatever is recognised is a false find.
        Recognition2dBehaviour.Instance.OnActiveInstance += (_, _, _) => found++;
        for (var i = 0; i < EmptyClips; i++)
        {
            // Goes from sharp and noisy to blurred and calm: the first clip has blur 0 and noise
            // 12, the last blur 1.25 and noise 2.
            source.Scene = new TableScene { Lens = new Lens(BlurPixels: 0.25f * i, Noise: 2 * (EmptyClips - i), Exposure: 1) };
            rig.Step(FramesPerClip / 2);
        }
        return found;
    }

    /// <summary>
    /// Gives the milliseconds from a card's appearance to the reading of its tag, the main thread's
    /// work per camera frame and the engine's average time per profile section.
    /// </summary>
    private static (List<double> Tags, double MainThread, Dictionary<string, float> Profile) MeasureTimes(
        (string, SKImage)[] faces,
        List<PreloadedTargetSet> sets
    )
    {
        var source = new TableSource(new TableScene());
        var camera = source.GetIntrinsics(VisionClip.Width, VisionClip.Height);
        using var rig = new ScanRig(source, sets, inRealTime: true);
        var clock = rig.World.Clock;
        // Clips are timed from the start of the camera and the waiting by the clock, so this
        // moment is needed to convert between them.
        var cameraStart = clock.RealTime;
        var frames = 0;
        var mainThread = new Stopwatch();
        rig.Camera.OnCameraPreviewUpdated += () => frames++;

        var tagMilliseconds = new List<double>();
        var next = 0;
        // The first clip is not counted: during it the index is built and the code compiled.
        for (var i = -1; i < TimedClips; i++)
        {
            source.Scene = new TableScene();
            // Waits for the tracks of the previous clip to end, but no longer than a clip's
            // length.
            StepUntil(() => rig.Tracked.Count == 0, TimedClipSeconds);
            // The cards appear a tenth of a second from now, which leaves time to render them;
            // reading times count from that moment.
            var firstSight = clock.RealTime + 0.1;
            var start = firstSight - cameraStart;
            // Taking every seventh face varies the cards although few clips are filmed: with 60
            // faces the picks are 0, 7, 14 and so on.
            var clip = new VisionClip(i, () => faces[next++ * 7 % faces.Length], camera, start, TimedClipSeconds, hasObstacles: false);
            source.Scene = clip.Scene;
            var unread = clip.Cards.Where(card => VisionClip.IsWhollyInView(card.OnTable.OutlineAt(start, camera)!.Value)).ToList();
            StepUntil(NoteTags, TimedClipSeconds);
            // A tag that was never read counts with the clip's whole length.
            tagMilliseconds.AddRange(unread.Select(static _ => TimedClipSeconds * 1000));
            if (i >= 0)
                continue;
            // The clip before the counted ones has index -1; its times and frames are thrown away
            // here.
            tagMilliseconds.Clear();
            mainThread.Reset();
            frames = 0;

            // Asked before each step, this also does the recording: newly read cards leave the
            // list with the time since they appeared, such as 250 for a quarter of a second. The
            // clock must be past that moment, or a clip without a card wholly in view would end
            // before it began.
            bool NoteTags()
            {
                var count = unread.RemoveAll(card => rig.Tags.Exists(read => read.Tag == card.Tag));
                tagMilliseconds.AddRange(Enumerable.Repeat((clock.RealTime - firstSight) * 1000, count));
                return unread.Count == 0 && clock.RealTime > firstSight;
            }
        }

        var engine = VexilVBehaviour.Instance.VexilV!;
        var profile = new Dictionary<string, float>();
        engine.ForEachProfileSectionName(name => profile[name] = engine.GetProfileAverage(name));
        // The stopwatch total is shared out over camera frames, not over world steps: 300
        // milliseconds during 100 camera frames give 3.
        return (tagMilliseconds, mainThread.Elapsed.TotalMilliseconds / frames, profile);

        // Steps the world about 60 times a second until the condition holds or the time is up. The
        // stopwatch runs during the step itself, so neither the sleep nor the condition counts as
        // work.
        void StepUntil(Func<bool> isDone, double maxSeconds)
        {
            const double StepSeconds = 1 / 60.0;
            for (var end = clock.RealTime + maxSeconds; clock.RealTime < end && !isDone(); clock.Sleep(StepSeconds))
            {
                mainThread.Start();
                rig.World.Step(StepSeconds);
                mainThread.Stop();
            }
        }
    }

    /// <summary>
    /// Belongs to one thread while a share is filmed, so it needs no locks.
    /// </summary>
    private sealed class Tally
    {
        public readonly List<float> CornerErrors = [];
        public readonly HashSet<TrackingId> WrongTracks = [];
        public int CardsInView;
        public int Recognised;
        public int TagsRead;
        public int WrongTags;
        public int TagsUnderThumb;
    }
}
