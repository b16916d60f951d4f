namespace Tarvel.Vision;

/// <summary>Collects the features of camera frames, and builds a vocabulary from them.</summary>
internal sealed class VocabularyModule(VisionEngine engine) : EngineModule(engine, ModuleType.BAGOFWORDS), IBagOfWords
{
    private readonly MappingSettings defaults = new();
    private readonly List<Descriptor[]> captured = [];
    private bool isCapturing;
    private byte[] serialised = [];

    public override IReadOnlyList<Setting> Settings => [];

    public void beginCapture()
    {
        WaitForJob();
        captured.Clear();
        isCapturing = IsEnabled;
    }

    public void endCapture() => isCapturing = false;

    public int getCapturedFrameCount()
    {
        lock (captured)
            return captured.Count;
    }

    public int buildVocabulary()
    {
        WaitForJob();
        serialised = VocabularyBuilder.Build(captured)?.ToBytes() ?? [];
        return serialised.Length;
    }

    public void getSerialisedVocabulary(Span<byte> dataOut) => serialised.CopyTo(dataOut);

    public override void OnFrame(InputFrame frame)
    {
        if (isCapturing && !IsBusy)
            StartJob("vocabularyCapture", [frame], () => Capture(frame));
    }

    protected override void Clear()
    {
        captured.Clear();
        isCapturing = false;
        serialised = [];
    }

    private void Capture(InputFrame frame)
    {
        var features = FeatureSet.Detect(WorkingFrame.From(frame).Image, defaults);
        lock (captured)
            captured.Add(features.Descriptors);
    }
}
