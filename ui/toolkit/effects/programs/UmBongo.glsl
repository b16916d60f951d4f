vec4 shade() { return overBright(tinted(texture(picture, uv0)), uv1.x, uv1.y); }
