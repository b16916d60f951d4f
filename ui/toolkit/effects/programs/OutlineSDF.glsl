// A bright line between two offsets from the edge of a shape, in a glow that breathes.
vec4 shade()
{
    vec3 line = unpack(uv1.x), glow = unpack(uv1.y);
    float speed = within(line.z, 0.0, 20.0);
    float size = mix(within(glow.x, 0.0, 5.0), within(glow.y, 0.0, 5.0), 0.5 + 0.5 * sin(seconds * speed));

    float outwards = 1.0 - 2.0 * texture(picture, uv0).a; // -1 deep inside, 0 on the edge, 1 where the picture ends
    float away = max(max(min(line.x, line.y) - outwards, outwards - max(line.x, line.y)), 0.0);
    float core = 1.0 - smoothstep(0.05, 0.11, away);
    float halo = exp(-away * 1.6 / max(size, 0.02)) * smoothstep(1.0, 0.6, abs(outwards));
    vec3 color = mix(tint.rgb, vec3(1.0), core * 0.65);
    float alpha = max(core, halo * 0.85) * tint.a;
    return vec4(color * alpha, alpha);
}
