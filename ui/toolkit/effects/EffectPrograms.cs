/// <summary>The programs of <see cref="UmBongo"/>, from the folder beside this file. They share what common.glsl defines.</summary>
internal static class EffectPrograms
{
    private static readonly string Common = Read("common");

    public static Shader[] InOrderOfTypes { get; } =
    [
        Load("UmBongo"),
        Load("ShapeSDF"),
        Load("OutlineSDF", isAnimated: true),
        Load("FireOutlineSDF", isAnimated: true, readsCorners: true),
        Load("UIRing", readsCorners: true),
        Load("UIShape", readsCorners: true),
        Load("UIShapeOutline", readsCorners: true),
        Load("UIGlint", readsCorners: true),
        Load("UITransition"),
        Load("UIShake", isAnimated: true, readsBehind: true),
        Load("UICardMask", readsCorners: true),
        Load("UICardMaskGlint", readsCorners: true),
        Load("UICardMaskOverbright", readsCorners: true),
    ];

    private static Shader Load(string name, bool readsCorners = false, bool isAnimated = false, bool readsBehind = false) =>
        new("Hidden/" + name, Common + Read(name))
        {
            ReadsCorners = readsCorners,
            IsAnimated = isAnimated,
            ReadsBehind = readsBehind,
        };

    private static string Read(string name)
    {
        using var text = new StreamReader(typeof(EffectPrograms).Assembly.GetManifestResourceStream(name + ".glsl")!);
        return text.ReadToEnd();
    }
}
