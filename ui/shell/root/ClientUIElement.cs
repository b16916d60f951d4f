/// <summary>The base of screens, overlays and sequences. Each has its own object, whose tree is built on first use.</summary>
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
