#include "engine/render/Quality.h"

#include "engine/render/Environment.h"

namespace engine {

Quality& Quality::Current() {
    static Quality quality;
    return quality;
}

void Quality::SetLevel(int level) {
    Quality& q = Current();
    q.level = std::clamp(level, 0, 5);
    static constexpr struct {
        Shadows shadows;
        float distance;
        int cascades, resolution, samples;
        float detail, scale;
        bool effects;
    } table[] = {{Shadows::Off, 0, 1, 512, 0, 0.5f, 0.6f, false},  {Shadows::Hard, 40, 1, 1024, 0, 0.7f, 0.75f, false},
                 {Shadows::Hard, 60, 1, 1024, 0, 0.85f, 1, false}, {Shadows::All, 90, 3, 1024, 0, 1, 1, true},
                 {Shadows::All, 130, 3, 1024, 4, 1.4f, 1, true},   {Shadows::All, 180, 3, 2048, 4, 2, 1, true}};
    const auto& row = table[q.level];
    q.shadows = row.shadows;
    q.shadowDistance = row.distance;
    q.shadowCascades = row.cascades;
    q.shadowResolution = row.resolution;
    q.antiAliasing = row.samples;
    q.detailBias = row.detail;
    q.resolutionScale = row.scale;
    q.hasImageEffects = row.effects;
}

Environment& Environment::Current() {
    static Environment environment;
    return environment;
}

}
