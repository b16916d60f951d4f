vec4 shade()
{
    vec3 shape = unpack(uv1.x);
    vec2 size = quadSize();
    float unit = min(size.x, size.y);
    vec2 halfSize = vec2(within(shape.y, 0.0, 2.0), within(shape.z, 0.0, 2.0)) * size / unit;
    float radius = min(within(shape.x, 0.0, 1.0), min(halfSize.x, halfSize.y));
    float away = toRoundedRect((corner - 0.5) * size / unit, halfSize, radius);
    return tinted(texture(picture, uv0)) * inside(away, uv1.y, unit);
}
