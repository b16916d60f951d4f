using System.Numerics;

/// <summary>
/// Describes how something flies from where it is to a target, in a straight line or on an arc. Run it as a routine:
/// <c>yield return Run(new Flight { Arc = 60 }.Fly(coin, pill.Rect));</c> Stopping the routine leaves the object where it is.
/// </summary>
public sealed record Flight
{
    /// <summary>Ignored when <see cref="Speed"/> is set.</summary>
    public float Seconds { get; init; } = 0.42f;

    /// <summary>In world units per second along the straight line, for a flight that takes longer the further it goes.</summary>
    public float? Speed { get; init; }

    /// <summary>How far the middle of the path bends upwards from the straight line, in layout units. Negative bends downwards.</summary>
    public float Arc { get; init; }

    public Ease Ease { get; init; } = Ease.InOut;

    /// <summary>The object's scale on arrival, relative to its scale at the start.</summary>
    public float EndScale { get; init; } = 1;

    /// <summary>The colour of the trail, or null for none.</summary>
    public Color? Trail { get; init; }

    /// <summary>The colour of a burst on arrival, or null for none.</summary>
    public Color? Burst { get; init; }

    /// <summary>
    /// Flies to the middle of a rectangle and follows it if it moves. If it is destroyed, its last position is the target.
    /// </summary>
    public IEnumerator<Wait?> Fly(SceneObject flyer, RectPlacement target)
    {
        var last = target.Center;
        return Fly(flyer, () => last = target.Object == null ? last : target.Center);
    }

    /// <summary>Flies to a world position.</summary>
    public IEnumerator<Wait?> Fly(SceneObject flyer, Vector3 target) => Fly(flyer, () => target);

    /// <summary>Returns the world position at a share of the way, from 0 to 1.</summary>
    public Vector3 PositionAt(Vector3 from, Vector3 to, float progress)
    {
        var along = (to - from).Normalised();
        var upwards = new Vector3(-along.Y, along.X, 0) * (along.X < 0 ? -1 : 1);
        return Vector3.Lerp(from, to, progress) + upwards * (Arc / UIRoot.UnitsPerWorldUnit * 4 * progress * (1 - progress));
    }

    /// <summary>The trail is the flyer's sibling, so that it is drawn just behind it and fades out after the flyer is gone.</summary>
    private Particles? StartTrail(SceneObject flyer)
    {
        if (Trail is not { } color || flyer.Parent is not { } parent)
            return null;
        var trail = ParticlePresets.Trail(color);
        ParticlePresets.PlayOnce(trail, flyer.Placement.Position, parent);
        trail.Object.SiblingIndex = flyer.SiblingIndex;
        return trail;
    }

    private IEnumerator<Wait?> Fly(SceneObject flyer, Func<Vector3> target)
    {
        var clock = World.Current.Clock;
        var from = flyer.Placement.Position;
        var startScale = flyer.Placement.LocalScale;
        var seconds = Speed is > 0 and var speed ? Vector3.Distance(from, target()) / speed : Seconds;
        var trail = StartTrail(flyer);
        try
        {
            for (var elapsed = 0f; elapsed < seconds; elapsed += clock.Step)
            {
                MoveTo(Ease.At(elapsed / seconds));
                yield return null;
                if (flyer == null)
                    yield break;
            }
            MoveTo(1);
            if (Burst is { } burstColor)
                ParticlePresets.PlayOnce(ParticlePresets.Burst(burstColor, count: 24, radius: 70), target());
        }
        finally
        {
            trail?.StopEmitting();
        }

        void MoveTo(float progress)
        {
            var position = PositionAt(from, target(), progress);
            flyer.Placement.Position = position;
            flyer.Placement.LocalScale = startScale * float.Lerp(1, EndScale, progress);
            trail?.Placement.Position = position;
        }
    }
}
