/// <summary>Fires a projectile between two markers, with an effect at its start and one at its impact.</summary>
public sealed class VFX_Test_Projectile : Component
{
    /// <summary>Set it to fire once in the next frame.</summary>
    public bool debugSpawn;
    public ImpactSize impactSize;
    public StartType startType;
    public required SceneObject startMarkerBuff;
    public required SceneObject startMarkerCard;
    public required SceneObject endMarker;

    /// <summary>In seconds.</summary>
    public float TravelDuration = 1;

    /// <summary>The seconds after which each spawned object is destroyed.</summary>
    public float destroyDelay = 3;
    public required Template ParticleProjectile;
    public required Template ParticleStartBuff;
    public required Template ParticleStartCard;

    /// <summary>One for each <see cref="ImpactSize"/>.</summary>
    public required Template[] ParticleImpact;

    public enum ImpactSize
    {
        Small,
        Medium,
        Large,
    }

    public enum StartType
    {
        Buff,
        Card,
    }

    public void SpawnProjectile()
    {
        var isFromCard = startType == StartType.Card;
        var start = isFromCard ? startMarkerCard : startMarkerBuff;
        var projectile = SpawnBriefly(ParticleProjectile, start);
        SpawnBriefly(isFromCard ? ParticleStartCard : ParticleStartBuff, start);
        Run(Fly(projectile));
    }

    protected override void OnUpdate()
    {
        if (!debugSpawn)
            return;
        debugSpawn = false;
        SpawnProjectile();
    }

    private SceneObject SpawnBriefly(Template template, SceneObject marker)
    {
        var instance = MockMotion.Spawn(template, marker);
        Run(MockMotion.After(destroyDelay, instance.Destroy));
        return instance;
    }

    private IEnumerator<Wait?> Fly(SceneObject projectile)
    {
        yield return Run(MockMotion.Travel(projectile, projectile.Placement.Position, endMarker.Placement.Position, TravelDuration));

        // A flight that is longer than the delay outlasts its projectile.
        if (projectile != null)
            projectile.Get<Particles>()?.StopEmitting();
        var size = Enum.IsDefined(impactSize) ? impactSize : ImpactSize.Small;
        SpawnBriefly(ParticleImpact[(int)size], endMarker);
    }
}
