// Value noise over space, 0..1, for meshes without texture coordinates.
float NoiseHash(vec3 cell) {
    cell = fract(cell * 0.3183099 + 0.1) * 17.0;
    return fract(cell.x * cell.y * cell.z * (cell.x + cell.y + cell.z));
}

float Noise(vec3 at) {
    vec3 cell = floor(at), part = at - cell;
    part = part * part * (3.0 - 2.0 * part);
    vec2 o = vec2(0, 1);
    return mix(mix(mix(NoiseHash(cell + o.xxx), NoiseHash(cell + o.yxx), part.x),
                   mix(NoiseHash(cell + o.xyx), NoiseHash(cell + o.yyx), part.x), part.y),
               mix(mix(NoiseHash(cell + o.xxy), NoiseHash(cell + o.yxy), part.x),
                   mix(NoiseHash(cell + o.xyy), NoiseHash(cell + o.yyy), part.x), part.y), part.z);
}
