using System.Numerics;

/// <summary>Darkens the board behind a tutorial's panel, with soft holes that follow what the step explains.</summary>
public sealed class TutorialVeil : Component
{
    private const float Darkness = 0.68f;
    private const float FadeSeconds = 0.2f;

    private static readonly string[] HoleNames = ["_Hole0", "_Hole1", "_Hole2"];

    /// <summary>A hole is its centre and half its size, in layout units. One without a size is not there.</summary>
    private static readonly Shader Holes = new(
        "Board/TutorialVeil",
        """
        uniform vec2 _Size;
        uniform vec4 _Hole0;
        uniform vec4 _Hole1;
        uniform vec4 _Hole2;

        float cover(vec4 hole)
        {
            float distance = length(max(abs(gl_FragCoord.xy / targetSize * _Size - hole.xy) - hole.zw, 0.0));
            return hole.z > 0.0 ? smoothstep(12.0, 56.0, distance) : 1.0;
        }

        vec4 shade()
        {
            return tinted(vec4(1.0)) * cover(_Hole0) * cover(_Hole1) * cover(_Hole2);
        }
        """
    );

    private readonly Material material = new(Holes);
    private readonly Image image = new() { Color = Palette.Scrim, ReceivesPointer = false };
    private readonly List<RectPlacement> holes = [];
    private bool isWanted;

    /// <summary>When the veil was last seen, by <see cref="Clock.Time"/>.</summary>
    public double LastShownTime { get; private set; } = double.NegativeInfinity;

    public SceneObject Build()
    {
        image.Material = material;
        return BoardParts.Place("Veil", Rects.Fill(), image, this);
    }

    /// <summary>Removes the veil and its holes at once.</summary>
    public void Clear()
    {
        holes.Clear();
        isWanted = false;
        image.Alpha = 0;
    }

    public void Show(bool atOnce)
    {
        isWanted = true;
        if (atOnce)
            image.Alpha = Darkness;
    }

    /// <summary>Adds a hole. There are three at most.</summary>
    public void AddHole(RectPlacement rect) => holes.Add(rect);

    protected override void OnLateUpdate()
    {
        image.IsEnabled = isWanted;
        if (!isWanted)
            return;

        LastShownTime = Clock.Time;
        image.Alpha = image.Alpha.MoveTowards(Darkness, Clock.Step / FadeSeconds);
        material.Set("_Size", this.Rect.Size);
        for (var i = 0; i < HoleNames.Length; i++)
            material.Set(HoleNames[i], i < holes.Count ? HoleOf(holes[i]) : Vector4.Zero);
    }

    private Vector4 HoleOf(RectPlacement rect)
    {
        var centre = Placement.PointToLocal(rect.Center);
        return new Vector4(centre.X - this.Rect.Local.XMin, centre.Y - this.Rect.Local.YMin, rect.Width / 2, rect.Height / 2);
    }
}
