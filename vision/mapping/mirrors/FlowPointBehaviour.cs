namespace Tarvel;

/// <summary>Marks the object of a flow point, and holds its latest values.</summary>
public sealed class FlowPointBehaviour : Component
{
    public float opticalError { get; set; }

    public FlowPointState state { get; set; }

    public float initOutlierRatio { get; set; }
}
