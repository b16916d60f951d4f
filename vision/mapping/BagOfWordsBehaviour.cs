namespace Tarvel;

/// <summary>Switches the vocabulary module on and off. The pipeline does not step it, and it has no settings.</summary>
public sealed class BagOfWordsBehaviour : ModuleBehaviour
{
    public static BagOfWordsBehaviour Instance => SceneInstance<BagOfWordsBehaviour>.Get();

    public override ModuleType ModuleType => ModuleType.BAGOFWORDS;

    /// <summary>Null while the module is off.</summary>
    public BagOfWords? BagOfWords { get; set; }

    /// <summary>Where the tool that drives the module writes the result.</summary>
    public string vocabularySavePath { get; set; } = "";

    public override void SetConfig() { }

    protected override void Startup()
    {
        SceneInstance<BagOfWordsBehaviour>.Set(this);
        BagOfWords = VexilV.EnableModule<BagOfWords>(ModuleType);
    }

    protected override void Shutdown()
    {
        if (BagOfWords is not null)
            VexilV.DisableModule(ModuleType);
        BagOfWords = null;
    }
}
