namespace Tarvel;

/// <summary>The shaders of the map's debug objects.</summary>
public static class MapShaders
{
    /// <summary>A map point's patch in a frame of the point's colour.</summary>
    public static readonly Shader Patch = new(
        "Mapping/Patch",
        """
        vec4 shade()
        {
            vec2 fromCentre = abs(uv0 - 0.5);
            return max(fromCentre.x, fromCentre.y) > 0.46 ? tinted(vec4(1.0)) : texture(picture, uv0);
        }
        """
    );

    /// <summary>A box with light edges, so that key frames of one colour can be told apart.</summary>
    public static readonly Shader Outlined = new(
        "Mapping/Outlined",
        """
        vec4 shade()
        {
            vec2 pixelsFromEdge = (0.5 - abs(uv0 - 0.5)) / fwidth(uv0);
            return mix(vec4(0.6, 0.7, 1.0, 1.0), tinted(vec4(1.0)), smoothstep(0.0, 1.2, min(pixelsFromEdge.x, pixelsFromEdge.y)));
        }
        """
    );

    // The renderer culls nothing. Our fronts go clockwise, which OpenGL calls the back.
    private static readonly Shader OneSided = new(
        "Mapping/Surface",
        """
        uniform vec4 colour;
        vec4 shade()
        {
            if (gl_FrontFacing) discard;
            return tinted(vec4(colour.rgb * colour.a, colour.a));
        }
        """
    );

    /// <summary>A translucent colour that is seen from the front of a triangle only.</summary>
    public static Material CreateSurfaceMaterial(Color colour)
    {
        var material = new Material(OneSided);
        material.Set("colour", colour);
        return material;
    }
}
