// A curtain of four blades that turns open. At a cut-off of 1 it covers everything, at -1 nothing.
vec4 shade()
{
    vec2 from = (gl_FragCoord.xy - targetSize * 0.5) / length(targetSize * 0.5);
    float reach = length(from);
    float turn = fract(atan(from.y, from.x) / 1.5707963 + reach * 1.1);
    float last = uv1.y > 0.5 ? 1.0 - (reach * 0.6 + turn * 0.4) : reach * 0.6 + turn * 0.4;

    const float soft = 0.012;
    float shut = uv1.x - mix(1.0 - soft, soft - 1.0, last);
    float cover = smoothstep(-soft, soft, shut);
    float rim = (1.0 - smoothstep(0.0, 0.035, shut)) * step(uv1.x, 0.999);
    float shadow = (1.0 - smoothstep(0.0, 0.1, -shut)) * 0.5 * step(-0.999, uv1.x);
    vec4 curtain = tinted(texture(picture, uv0));
    curtain.rgb = mix(curtain.rgb, vec3(0.94, 0.78, 0.41) * curtain.a, rim);
    return mix(vec4(0.0, 0.0, 0.0, shadow * curtain.a), curtain, cover);
}
