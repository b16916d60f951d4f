// What the effect programs share. It stands before each of them.

// Three values that UmBongo packed into one, each between -1 and 1.
vec3 unpack(float packed3)
{
    uint bits = uint(packed3 * 16777216.0);
    return vec3(bits >> 16u & 255u, bits >> 8u & 255u, bits & 255u) / 127.5 - 1.0;
}

float within(float value, float from, float to) { return mix(from, to, value * 0.5 + 0.5); }

// The quad in pixels. Shapes are measured by its shorter side, so a circle stays one on any rectangle.
vec2 quadSize()
{
    return 1.0 / max(vec2(length(vec2(dFdx(corner.x), dFdy(corner.x))), length(vec2(dFdx(corner.y), dFdy(corner.y)))), 1e-5);
}

// 1 inside a shape and 0 outside, never harder than a pixel. The distance is negative inside.
float inside(float distance, float blur, float pixels)
{
    float soft = max(blur, 1.2 / pixels) * 0.5;
    return 1.0 - smoothstep(-soft, soft, distance);
}

float toRoundedRect(vec2 point, vec2 halfSize, float radius)
{
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

// The rounded shape of a card, on a quad of any proportion.
float cardShape()
{
    vec2 size = quadSize();
    vec2 halfSize = size / size.x * 0.5;
    return inside(toRoundedRect((corner - 0.5) * size / size.x, halfSize, 0.051), 0.0, size.x);
}

// Brightness 0 and colour 1 leave a picture as it is; -1 and 0 take all its light or all its colour away. What grows
// brighter than its channel can show spills over into the others, as in a lamp.
vec4 overBright(vec4 texel, float brightness, float colour)
{
    vec3 lit = mix(vec3(dot(texel.rgb, vec3(0.3, 0.59, 0.11))), texel.rgb, colour) * max(1.0 + brightness, 0.0);
    vec3 over = max(lit - texel.a, 0.0);
    return vec4(min(lit + (over.r + over.g + over.b) * 0.35, texel.a), texel.a);
}

// Light that runs over the quad in a slanting band.
vec4 glint(vec4 texel, vec3 band, float place)
{
    float slope = within(band.x, -4.0, 4.0), width = within(band.y, 0.05, 1.0), strength = within(band.z, 0.0, 2.0);
    float away = ((corner.x - 0.5) * slope + corner.y - 0.5 - place) / width;
    float light = exp(-away * away * 6.0) * strength;
    return vec4(min(texel.rgb + (texel.rgb + vec3(0.34, 0.32, 0.26) * texel.a) * light, texel.a), texel.a);
}

float random(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453); }

float noise(vec2 at)
{
    vec2 cell = floor(at), part = fract(at);
    part = part * part * (3.0 - 2.0 * part);
    return mix(mix(random(cell), random(cell + vec2(1, 0)), part.x), mix(random(cell + vec2(0, 1)), random(cell + vec2(1, 1)), part.x), part.y);
}
