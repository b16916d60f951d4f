using System.Numerics;

/// <summary>
/// The front of a projectile, and the beam from where it started. It sits below the projectile's root, and fades as soon as
/// the particles there stop emitting.
/// </summary>
public sealed class ProjectileHead(EffectStyle style) : Component
{
    private const float HeadSize = 124;
    private const float BeamWidth = 130;
    private const float FadeSeconds = 0.22f;
    private const float BeamFlickerSeconds = 0.05f;

    private readonly CanvasGroup group = new();
    private readonly Image head = Part(style.Head, Color.Lerp(style.Light, Color.White, 0.45f), material: null);
    private readonly Image[] beams =
        style.Beam.Length > 0
            ? [Part(style.Beam[0], style.Light, Material.Additive), Part(style.Beam[0], Color.White, Material.Additive)]
            : [];
    private Vector3 start;
    private Vector3 previous;
    private float age;

    public SceneObject Build()
    {
        head.KeepsAspect = true;
        var beamObjects = beams.Select(static beam => BoardParts.Place("Beam", Rects.Center(0, 0), beam));
        return new SceneObject("Head")
        {
            Rect = Rects.Center(0, 0),
            Components = [this, group],
            Children = [.. beamObjects, BoardParts.Place("Sprite", Rects.Center(HeadSize, HeadSize), head)],
        };
    }

    protected override void OnCreated()
    {
        start = Placement.Position;
        previous = start;
    }

    protected override void OnLateUpdate()
    {
        age += Clock.Step;
        if (Object.Parent!.Get<Particles>() is not { IsPlaying: true })
            group.Alpha = Math.Max(0, group.Alpha - Clock.Step / FadeSeconds);

        var movement = Placement.Position - previous;
        previous = Placement.Position;
        if (!style.PointsForward)
            head.Placement.LocalRotation = Quaternion.FromEuler(0, 0, style.Spin * age);
        else if (movement != Vector3.Zero)
            head.Placement.LocalRotation = Quaternion.FromDirection2D(movement);

        var toStart = Placement.PointToLocal(start);
        for (var i = 0; i < beams.Length; i++)
        {
            beams[i].Sprite = BoardParts.Sprites["fx-" + style.Beam[(int)(age / BeamFlickerSeconds) % style.Beam.Length]];
            beams[i].Rect.SizeDelta = new Vector2(toStart.Length(), BeamWidth * (style.Beam.Length > 1 ? 1.2f : 0.5f) * (1 - 0.1f * i));
            beams[i].Rect.LocalPosition = toStart / 2;
            beams[i].Rect.LocalRotation = Quaternion.FromDirection2D(-toStart);
        }
    }

    private static Image Part(string sprite, Color color, Material? material) =>
        new(BoardParts.Sprites["fx-" + sprite])
        {
            Color = color,
            Material = material,
            ReceivesPointer = false,
        };
}
