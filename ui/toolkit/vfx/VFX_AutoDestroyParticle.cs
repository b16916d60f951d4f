/// <summary>Destroys its object once the particles on it and below it are gone, or when it is disabled.</summary>
public sealed class VFX_AutoDestroyParticle : Component
{
    private static readonly Wait CheckInterval = Wait.Seconds(0.5f);

    /// <summary>Deactivates the object instead, for effects that are reused.</summary>
    public bool OnlyDeactivate;

    /// <summary>An optional sound that may finish first.</summary>
    public AudioSource? audioSource;

    protected override void OnEnabled() => Run(CheckIfAlive());

    protected override void OnDisabled()
    {
        if (!OnlyDeactivate)
            Object.Destroy();
    }

    private IEnumerator<Wait?> CheckIfAlive()
    {
        if (Object.Get<Particles>() is null)
            yield break;

        var systems = Object.GetAllInChildren<Particles>(includeInactive: true);
        do
        {
            yield return CheckInterval;
        } while (systems.Exists(static system => system.IsAlive) || audioSource is { IsPlaying: true });

        if (OnlyDeactivate)
            Object.IsActive = false;
        else
            Object.Destroy();
    }
}
