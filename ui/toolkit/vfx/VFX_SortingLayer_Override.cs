/// <summary>The layer and order that a <see cref="VFX_SortingLayer"/> above gives to this object instead of its own.</summary>
public sealed class VFX_SortingLayer_Override : Component
{
    public string m_LayerName = SortingLayers.Default;
    public int m_SortingOrder;
}
