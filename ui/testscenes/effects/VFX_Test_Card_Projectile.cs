/// <summary>The projectile of a <see cref="VFX_Test_Card"/>. It flies when it starts, bursts, and destroys itself.</summary>
public sealed class VFX_Test_Card_Projectile : Component
{
    /// <summary>Must be set before the component starts, as must <see cref="endMarker"/>.</summary>
    public SceneObject startMarker = null!;
    public SceneObject endMarker = null!;

    /// <summary>In seconds.</summary>
    public float TravelDuration = 1;

    /// <summary>In seconds from the impact.</summary>
    public float destroyDelay = 2;
    public required Particles ParticleImpact;

    protected override void OnStarted()
    {
        ParticleImpact.Object.IsActive = false;
        Run(Fly());
    }

    private IEnumerator<Wait?> Fly()
    {
        var from = startMarker.Placement.Position;
        var to = endMarker.Placement.Position;
        yield return Run(MockMotion.Travel(Object, from, to, TravelDuration, Wait.EndOfFrame));

        Object.Get<Particles>()?.StopEmitting();
        MockMotion.ShowAndPlay(ParticleImpact);
        yield return Wait.Seconds(destroyDelay);
        Object.Destroy();
    }
}
