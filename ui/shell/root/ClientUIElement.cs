/// <summary>What screens, overlays and sequences share: each stands on an object of its own, whose tree is built on first use.</summary>
public abstract class ClientUIElement : Component
{
    private bool isBuilt;

    internal void EnsureBuilt()
    {
        if (isBuilt)
            return;
        isBuilt = true;
        if (this is IRegisteredUI registered)
            Object.Add(registered.Build());
    }
}
