/// <summary>Puts the particles, line or mesh of its object on a sorting layer.</summary>
public sealed class VFX_Test_SetSortingLayer : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VFX_Test_SetSortingLayer), LogType.Log, LogType.Error);

    public string SortingLayer = SortingLayers.Default;
    public int OrderInLayer;

    protected override void OnCreated()
    {
        if (Object.Get<Engine.UI.Effect>() is not { } rend)
        {
            logger.Log("can't find rend");
            return;
        }

        rend.Order = OrderInLayer;
        rend.SortingLayer = SortingLayer;
    }
}
