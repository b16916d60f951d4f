using System.Numerics;

/// <summary>Adjusts an object inside a declared tree. Each method returns the object, so that calls can be chained.</summary>
public static class DeclarationExt
{
    /// <summary>Adds children to the object.</summary>
    public static SceneObject With(this SceneObject parent, params SceneObject[] children)
    {
        foreach (var child in children)
            parent.Add(child);
        return parent;
    }

    /// <summary>Deactivates the object.</summary>
    public static SceneObject Hidden(this SceneObject element)
    {
        element.IsActive = false;
        return element;
    }

    /// <summary>Rotates the object.</summary>
    /// <param name="degrees">Clockwise.</param>
    public static SceneObject Tilted(this SceneObject element, float degrees)
    {
        element.Placement.LocalRotation = Quaternion.FromEuler(0, 0, -degrees);
        return element;
    }
}
