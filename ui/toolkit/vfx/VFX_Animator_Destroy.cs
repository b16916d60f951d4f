/// <summary>Lets a clip event destroy an animated effect.</summary>
public sealed class VFX_Animator_Destroy : Component
{
    public void DestroyMe() => Object.Destroy();
}
