/*
 * Turns a chosen level from 0 to 5 into a row of settings in one shared object, and lowers three
 * of them by the current relief. The getters work this out at each call, so a change of `relief`
 * takes effect without another `SetLevel`, which leaves it as it is.
 */
#include "engine/render/Quality.h"

#include "engine/render/Device.h"

namespace engine {

Quality& Quality::Current() {
    static Quality quality;
    return quality;
}

// A software rasteriser is bound by vertices, a GPU by pixels.
int Quality::MostRelief() { return Device::IsSoftware() ? 2 : 3; }

float Quality::ResolutionScale() const {
    // The third step repeats 0.7, since it gives up edge smoothing instead. A base of 0.75 at
    // relief 2 gives 0.525.
    constexpr float factors[] = {1, 0.85f, 0.7f, 0.7f};
    return Device::IsSoftware() ? resolutionScale : resolutionScale * factors[std::clamp(relief, 0, 3)];
}

float Quality::GeometryScale() const {
    // Software gives up edge smoothing at step one and a third of this at step two.
    return Device::IsSoftware() && relief > 1 ? geometryScale * 0.67f : geometryScale;
}

bool Quality::SmoothsEdges() const { return smoothsEdges && relief < (Device::IsSoftware() ? 1 : 3); }

void Quality::SetLevel(int level) {
    Quality& q = Current();
    q.level = std::clamp(level, 0, 5);
    static constexpr struct {
        Shadows shadows;
        float distance;
        int resolution, samples;
        float detail, scale;
        bool effects;
    } table[] = {{Shadows::Off, 0, 512, 0, 0.5f, 0.6f, false},  {Shadows::Hard, 25, 1024, 0, 0.7f, 0.75f, false},
                 {Shadows::Hard, 30, 1024, 0, 0.85f, 1, false}, {Shadows::All, 45, 2048, 0, 1, 1, true},
                 {Shadows::All, 45, 2048, 4, 1.4f, 1, true},    {Shadows::All, 60, 2048, 4, 2, 1, true}};
    const auto& row = table[q.level];
    q.shadows = row.shadows;
    q.shadowDistance = row.distance;
    q.shadowResolution = row.resolution;
    q.antiAliasing = row.samples;
    q.detailBias = row.detail;
    q.resolutionScale = row.scale;
    q.smoothsEdges = q.level > 0;
    q.hasImageEffects = row.effects;
}

}
