vec4 shade()
{
    vec3 ring = unpack(uv1.x);
    float radius = within(ring.x, -1.0, 1.5), thickness = within(ring.y, 0.0, 2.0), blur = within(ring.z, 0.005, 0.5);
    vec2 size = quadSize();
    float unit = min(size.x, size.y);
    float away = abs(length((corner - 0.5) * size / unit) - radius) - thickness * 0.5;
    return tinted(texture(picture, uv0)) * inside(away, blur, unit);
}
