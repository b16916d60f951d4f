using System.Numerics;

namespace Engine.UI;

/// <summary>Converts between screen pixels and world positions. Pass a null camera for an overlay canvas, where both are equal.</summary>
public static class ScreenPoints
{
    /// <summary>Returns the ray from the camera through a screen pixel.</summary>
    public static Ray RayThrough(Camera? camera, Vector2 pixel)
    {
        if (camera == null)
            return new Ray(new Vector3(pixel, -10000), Vector3.UnitZ);
        var size = camera.TargetSize;
        var clip = pixel / size * 2 - Vector2.One;
        var seen = clip * camera.HeightAt(1) / 2 * new Vector2(size.X / size.Y, 1);
        if (camera.HasCustomProjection && camera.Projection is var projection)
            seen = (clip + new Vector2(projection.M31, projection.M32)) / new Vector2(projection.M11, projection.M22);
        var (eye, toPlane) = camera.IsOrthographic ? (new Vector3(seen, 0), Vector3.UnitZ) : (Vector3.Zero, new Vector3(seen, 1));
        return new Ray(camera.Placement.Position + camera.Placement.DirectionToWorld(eye), camera.Placement.DirectionToWorld(toPlane));
    }

    public static Vector2 ToScreen(Camera? camera, Vector3 position)
    {
        if (camera == null)
            return new Vector2(position.X, position.Y);
        var size = camera.TargetSize;
        var seen = Vector4.Transform(position, camera.View(size.X / size.Y));
        return (new Vector2(seen.X, seen.Y) / seen.W + Vector2.One) / 2 * size;
    }

    /// <summary>Returns the world position behind a screen pixel, at a distance along the camera's view direction.</summary>
    public static Vector3 ToWorld(Camera? camera, Vector2 pixel, float distance)
    {
        if (camera == null)
            return new Vector3(pixel, 0);
        var ray = RayThrough(camera, pixel);
        return ray.At(distance / Vector3.Dot(ray.Direction, camera.Placement.DirectionToWorld(Vector3.UnitZ)));
    }

    extension(RectPlacement rect)
    {
        /// <summary>
        /// Projects a screen pixel onto the rectangle's plane, in local space. Returns false if the plane is seen edge-on.
        /// </summary>
        public bool TryGetLocalPoint(Vector2 pixel, Camera? camera, out Vector2 point)
        {
            var found = rect.TryGetWorldPoint(pixel, camera, out var worldPoint);
            var local = rect.PointToLocal(worldPoint);
            point = found ? new Vector2(local.X, local.Y) : default;
            return found;
        }

        /// <summary>
        /// Projects a screen pixel onto the rectangle's plane, in world space. Returns false if the plane is seen edge-on.
        /// </summary>
        public bool TryGetWorldPoint(Vector2 pixel, Camera? camera, out Vector3 point)
        {
            point = default;
            var toWorld = rect.ToWorld;
            var normal = Vector3.Cross(
                new Vector3(toWorld.M11, toWorld.M12, toWorld.M13),
                new Vector3(toWorld.M21, toWorld.M22, toWorld.M23)
            );
            if (normal == Vector3.Zero)
                return false; // shrunk to nothing
            normal = Vector3.Normalize(normal);
            var ray = RayThrough(camera, pixel);
            if (!ray.Intersects(new Plane(normal, -Vector3.Dot(normal, toWorld.Translation)), out var distance))
                return false;
            point = ray.At(distance);
            return true;
        }

        public bool Contains(Vector2 pixel, Camera? camera) =>
            rect.TryGetLocalPoint(pixel, camera, out var point) && rect.Local.Contains(point);
    }
}
