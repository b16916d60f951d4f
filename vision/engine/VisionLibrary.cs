namespace Tarvel.Vision;

/// <summary>
/// A world's vision engine, as one interface for each group of functions. Making it does not load OpenCV. A test replaces
/// a group: <c>world.Set(new VisionLibrary(runsInline: true) { Tracking2d = fake })</c>.
/// </summary>
public sealed class VisionLibrary
{
    /// <summary>Runs inline under a manual clock, so that a test sees the same results on every run.</summary>
    public VisionLibrary()
        : this(runsInline: !World.Current.Clock.RunsByItself) { }

    /// <param name="runsInline">Analyse each frame within the calls, not on worker threads.</param>
    public VisionLibrary(bool runsInline)
    {
        var engine = new VisionEngine(runsInline);
        var markReader = engine.Add(new MarkReaderModule(engine));
        var tracking = engine.Add(new TrackingModule(engine, markReader));
        Recognition2d = engine.Add(new RecognitionModule(engine, tracking, markReader));
        Tracking2d = tracking;
        MarkReader2d = markReader;
        var mapping = engine.Add(new MappingModule(engine));
        Mapping3d = mapping;
        Map = new MapReader(mapping);
        BagOfWords = engine.Add(new VocabularyModule(engine));
        Engine = engine;
        Callbacks = engine;
    }

    public static VisionLibrary Current => World.Current.Get<VisionLibrary>();

    public IVisionEngine Engine { get; init; }

    public IEngineCallbacks Callbacks { get; init; }

    public IRecognition2d Recognition2d { get; init; }

    public ITracking2d Tracking2d { get; init; }

    public IMarkReader2d MarkReader2d { get; init; }

    public IMapping3d Mapping3d { get; init; }

    public IMap Map { get; init; }

    public IBagOfWords BagOfWords { get; init; }

    public IHomographyUtils HomographyUtils { get; init; } = new PoseEstimator();
}
