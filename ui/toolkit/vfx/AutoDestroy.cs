/// <summary>Destroys its object when its sound has ended.</summary>
public sealed class AutoDestroy : Component
{
    public required AudioSource audioSource;

    protected override void OnUpdate()
    {
        if (!audioSource.IsPlaying)
            Object.Destroy();
    }
}
