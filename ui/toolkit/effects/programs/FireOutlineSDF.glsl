// Flames that stand on the edge of a shape and climb, in their own glow.
vec4 shade()
{
    vec3 shape = unpack(uv1.x), flames = unpack(uv1.y);
    float repeats = within(shape.x, 1.0, 50.0), speed = within(shape.y, 0.0, 0.5), scale = within(shape.z, 0.02, 1.0);
    float height = within(flames.x, 0.0, 0.5), falloff = within(flames.y, 0.001, 1.0), offset = within(flames.z, -0.1, 0.1);

    vec2 size = quadSize();
    vec2 at = corner * size / min(size.x, size.y) * repeats * 3.0;
    float rise = seconds * speed * 24.0;
    float tongue = noise(at * vec2(1.3, 0.55) - vec2(0.0, rise)) * 0.55 + noise(at * vec2(2.9, 1.2) - vec2(3.0, rise * 1.6)) * 0.3
        + noise(at * vec2(6.1, 2.6) - vec2(7.0, rise * 2.3)) * 0.15;

    float outwards = 1.0 - 2.0 * texture(picture, uv0).a; // -1 deep inside, 0 on the edge, 1 where the picture ends
    float away = abs(outwards) * (outwards < 0.0 ? 3.0 : 1.0);
    // From 1 on the edge to 0 at the tip of each tongue.
    float heat = clamp(1.0 - (away * scale + offset) / (height * (0.1 + 0.9 * smoothstep(0.25, 0.85, tongue)) * 0.6), 0.0, 1.0);
    float flame = smoothstep(0.0, falloff * 4.0, heat);
    float line = 1.0 - smoothstep(0.02, 0.16, away);
    float glow = exp(-away * 2.2) * 0.7;

    vec3 color = mix(mix(tint.rgb, vec3(1.0, 0.4, 0.06), 0.75), vec3(1.0, 0.6, 0.1), smoothstep(0.0, 0.6, heat));
    color = mix(color, vec3(1.0, 0.95, 0.7), max(smoothstep(0.45, 1.0, heat), line));
    float alpha = max(max(flame, line), glow) * smoothstep(1.0, 0.65, outwards) * smoothstep(-0.9, -0.2, outwards) * tint.a;
    return vec4(color * alpha, alpha);
}
