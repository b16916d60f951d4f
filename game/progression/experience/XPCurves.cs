using System.Diagnostics.CodeAnalysis;

/// <summary>The named experience curves.</summary>
public sealed class XPCurves : ScriptableConfig<XPCurves, XPCurve>
{
    public bool TryGetXPCurve(string curveName, [NotNullWhen(true)] out XPCurve? curve)
    {
        curve = Array.Find(data, listed => listed.Name == curveName);
        return curve is not null;
    }
}
