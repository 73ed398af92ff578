// The clustered lights. The records match ClusteredLightsCPU.h.
struct ClusterLight {
    vec3 boxSize;
    uint color;
    vec4 shape;             // strength, 1 / range, squared cosine of a spot's edge, 1 / squared sine of it
    vec4 position;
    vec3 forward;
    uint renderingAndType;
};
const uint SpotBit = 1u, DayNightBit = 256u;
const uint WordsPerCell = 16u, LightsPerCell = 30u;     // a count, then two indices in each word

BUFFER(_lights) { readonly ClusterLight lights[]; };
BUFFER(_clustersBuffer) { uint clusters[]; };
uniform int _clustersBufferDimensions;                  // bytes
uint ClusterCount() { return uint(_clustersBufferDimensions) / (4u * WordsPerCell); }
