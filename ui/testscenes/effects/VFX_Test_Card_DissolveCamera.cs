using System.Globalization;

/// <summary>Switches between the two kinds of dissolve noise, and shows the frame time so that their cost can be compared.</summary>
public sealed class VFX_Test_Card_DissolveCamera : Component
{
    private const float Smoothing = 0.1f;
    private const int FontSize = (int)UIRoot.Height * 2 / 50;
    private const int LabelHeight = (int)UIRoot.Height * 2 / 100;

    public required SceneObject MathNoise;
    public required SceneObject TextureNoise;

    private readonly Label frameTime = new();
    private readonly Label noiseName = new();

    /// <summary>The smoothed duration of a frame, in seconds.</summary>
    private float deltaTime;

    /// <summary>"Math" or "Texture".</summary>
    public string TypeNoise { get; private set; } = "";

    /// <summary>Declares the overlay, with this component on its root.</summary>
    public SceneObject Build() =>
        new("Overlay")
        {
            Rect = Rects.Fill(),
            Components = [this],
            Children =
            [
                BuildLine(frameTime, y: 0),
                BuildLine(noiseName, y: 30),
                Kit.Button("toggle Noise type", Rects.FromTopLeft(10, 70, 200, 70), new Button { OnClick = ToggleNoise }, size: 15),
            ],
        };

    public void ToggleNoise()
    {
        var showsTexture = MathNoise.IsActive;
        TextureNoise.IsActive = showsTexture;
        MathNoise.IsActive = !showsTexture;
        TypeNoise = showsTexture ? "Texture" : "Math";
        noiseName.Text = $"{TypeNoise} Noise";
    }

    protected override void OnStarted() => ToggleNoise();

    protected override void OnUpdate()
    {
        deltaTime = float.Lerp(deltaTime, Clock.UnscaledStep, Smoothing);
        if (deltaTime > 0)
            frameTime.Text = string.Create(CultureInfo.InvariantCulture, $"{deltaTime * 1000:0.0} ms ({1 / deltaTime:0.} fps)");
    }

    private static SceneObject BuildLine(Label label, float y)
    {
        var line = Kit.Text(label, Rects.FromTopLeft(10, y, UIRoot.Width, LabelHeight), FontSize, Color.White, TextAlignment.UpperLeft);

        // The text is taller than its rectangle, and must not shrink into it.
        label.SmallestSize = FontSize;
        label.Truncates = false;
        return line;
    }
}
