/// <summary>Lets a clip event destroy the object.</summary>
public sealed class DestroyEvent : Component
{
    /// <summary>Destroys the whole object, unlike <see cref="Component.Destroy"/>.</summary>
    public new void Destroy() => Object.Destroy();
}
