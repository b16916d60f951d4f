/// <summary>A small sequence that runs beside the full-screen ones and holds nothing up.</summary>
public abstract class ClientUIToastSequence : ClientUISequence
{
    public override string SortingLayer => UILayers.Toast;

    /// <summary>Whether a toast may navigate away from the current screen.</summary>
    public static bool SafeScreenCheck() =>
        ClientUI.Instance.CurrentScreen is { } screen && screen.GetType().IsDefined(typeof(UIToastSafeAttribute), inherit: true);
}
