namespace Tarvel.Vision;

/// <summary>A plane with axes of its own: x and z lie in it, and y points against the normal, as the engine's y points down.</summary>
internal readonly record struct PlaneFrame(Vector3 Origin, Quaternion ToWorld)
{
    public Vector3 Normal => Vector3.Transform(-Vector3.UnitY, ToWorld);

    public static PlaneFrame Through(Vector3 origin, Vector3 normal)
    {
        var anyOther = Math.Abs(normal.X) < 0.7f ? Vector3.UnitX : Vector3.UnitZ;
        return new PlaneFrame(origin, Quaternion.Facing(Vector3.Cross(normal, anyOther), up: -normal));
    }

    public Vector3 ToPlane(Vector3 point) => Vector3.Transform(point - Origin, Quaternion.Conjugate(ToWorld));
}
