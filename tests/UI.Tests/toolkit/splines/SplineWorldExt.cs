internal static class SplineWorldExt
{
    /// <summary>Adds a spline through the points, and steps the world so that it is initialised.</summary>
    public static UISpline AddSpline(this World world, bool isLooping, params SplinePoint[] points)
    {
        var path = new UISpline { m_IsLooping = isLooping, m_SplinePointArray = new(points) };
        world.Add(new SceneObject { Components = [path] });
        world.Step(0);
        return path;
    }
}
