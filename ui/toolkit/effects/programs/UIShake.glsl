// Shows what was drawn so far, displaced. It is enlarged as much as it moves, so that no edge comes into view.
vec4 shade()
{
    float reach = uv1.x * uv1.y * 0.25;
    vec2 sway = vec2(sin(seconds * 71.0) + sin(seconds * 43.0 + 1.0), sin(seconds * 59.0 + 2.0) + sin(seconds * 37.0)) * 0.5;
    vec2 at = (gl_FragCoord.xy / targetSize - 0.5) * (1.0 - 2.0 * reach) + 0.5 + sway * reach;
    return vec4(texture(behind, at).rgb, 1.0);
}
