/// <summary>The store.</summary>
[UIToastSafe]
public sealed class ClientStoreUI : ClientUIScreen
{
    public bool IsAvailable => LocalPlayer.IsOnline;

    /// <summary>Returns the store to its top level.</summary>
    public void ClearStorePosition() { }
}
