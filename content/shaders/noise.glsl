// Value noise over space, 0..1, for meshes without texture coordinates.
float NoiseHash(vec3 cell) {
    cell = fract(cell * 0.1031);
    cell += dot(cell, cell.zyx + 31.32);
    return fract((cell.x + cell.y) * cell.z);
}

float Noise(vec3 at) {
    // Aslant, because walls and floors along the cells would show them as squares
    at = vec3(at.x * 0.8 - at.z * 0.6, at.y, at.x * 0.6 + at.z * 0.8);
    at = vec3(at.x, at.y * 0.8 - at.z * 0.6, at.y * 0.6 + at.z * 0.8);
    vec3 cell = floor(at), part = at - cell;
    part = part * part * (3.0 - 2.0 * part);
    vec2 o = vec2(0, 1);
    return mix(mix(mix(NoiseHash(cell + o.xxx), NoiseHash(cell + o.yxx), part.x),
                   mix(NoiseHash(cell + o.xyx), NoiseHash(cell + o.yyx), part.x), part.y),
               mix(mix(NoiseHash(cell + o.xxy), NoiseHash(cell + o.yxy), part.x),
                   mix(NoiseHash(cell + o.xyy), NoiseHash(cell + o.yyy), part.x), part.y), part.z);
}
