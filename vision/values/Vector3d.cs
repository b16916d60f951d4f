namespace Tarvel;

/// <summary>A vector in the engine's axes, which are those of the scene with y negated.</summary>
public readonly record struct Vector3d(double v0, double v1, double v2)
{
    public Vector3d(Vector3 inScene)
        : this(inScene.X, -inScene.Y, inScene.Z) { }

    /// <summary>The same vector in the scene's axes.</summary>
    public Vector3 GetVector3() => new((float)v0, -(float)v1, (float)v2);

    public override string ToString() => FormattableString.Invariant($"{v0:0.00}, {v1:0.00}, {v2:0.00}");
}
