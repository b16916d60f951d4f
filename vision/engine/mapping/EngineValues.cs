namespace Tarvel.Vision;

/// <summary>Converts the mapper's values to those of the engine's interface. The axes stay the same.</summary>
internal static class EngineValues
{
    public static Vector3d ToDouble(this Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    public static Matrix33d ToMatrix(this Quaternion rotation)
    {
        // Matrix4x4 multiplies row vectors, and Matrix33d column vectors.
        var m = Matrix4x4.CreateFromQuaternion(rotation);
        return new Matrix33d(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, m.M13, m.M23, m.M33);
    }

    /// <summary>False, and zeros, for null.</summary>
    public static bool TrySplit(this CameraPose? pose, out Vector3d position, out Matrix33d rotation)
    {
        position = pose?.Position.ToDouble() ?? default;
        rotation = pose?.Rotation.ToMatrix() ?? default;
        return pose is not null;
    }

    /// <summary>Copies the values only if all of them fit, and returns their number either way.</summary>
    public static int CopyIfFits<T>(this IEnumerable<T> values, Span<T> into)
    {
        var all = values as T[] ?? [.. values];
        all.AsSpan().TryCopyTo(into);
        return all.Length;
    }
}
