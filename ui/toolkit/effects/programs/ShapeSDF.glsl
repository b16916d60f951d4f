// The picture's opacity is a distance: half on the edge of the shape, more inside.
vec4 shade()
{
    float depth = texture(picture, uv0).a - 0.5 + uv1.x;
    return tinted(vec4(clamp(depth / max(fwidth(depth), 1e-4) + 0.5, 0.0, 1.0)));
}
