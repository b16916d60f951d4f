/// <summary>
/// Puts all particles and meshes below it on one sorting layer, except those with a <see cref="VFX_SortingLayer_Override"/>.
/// </summary>
public sealed class VFX_SortingLayer : Component
{
    public string m_LayerName = SortingLayers.Default;
    public int m_SortingOrder;

    public static void SetLayerOrder(Effect r, string layer, int order)
    {
        r.SortingLayer = layer;
        r.Order = order;
    }

    public void ApplySortLayers()
    {
        foreach (var effect in Object.GetAllInChildren<Effect>(includeInactive: true))
        {
            var own = effect.Object.Get<VFX_SortingLayer_Override>();
            SetLayerOrder(effect, own?.m_LayerName ?? m_LayerName, own?.m_SortingOrder ?? m_SortingOrder);
        }
    }

    protected override void OnEnabled() => ApplySortLayers();
}
