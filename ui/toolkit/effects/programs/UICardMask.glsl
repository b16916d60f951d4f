vec4 shade() { return tinted(texture(picture, uv0)) * cardShape(); }
