vec4 shade() { return glint(tinted(texture(picture, uv0)), unpack(uv1.x), uv1.y) * cardShape(); }
