/*
 * Turns lights and environment into shader data. Fill writes sun, ambient, sky, fog and time into
 * a frame block. GatherLamps picks the lamps that matter to a view, uploads them and remembers
 * their boxes, and LampsNear then finds those reaching a given box. An index means the same lamp
 * in the block and in the boxes, and holds only until the next GatherLamps.
 */
#include "engine/render/Lighting.h"

#include "engine/loop/Time.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"

namespace engine {
namespace {

LightBlock s_Lamps;
std::vector<Bounds> s_Boxes; ///< what each lamp reaches

Vector4 LightOf(Color color, float strength = 1) {
    const Vector4 c = ToLight(color);
    return {c.x * strength, c.y * strength, c.z * strength, 1};
}

}

// Null when no sun is enabled with a positive intensity; of equals, the first listed wins.
const Light* Lighting::Sun() {
    const Light* sun = nullptr;
    for (const Light* light : Light::All())
        if (light->LightKind() == Light::Kind::Sun && light->IsEnabled() && light->Intensity() > 0 &&
            (!sun || light->Intensity() > sun->Intensity()))
            sun = light;
    return sun;
}

void Lighting::Fill(FrameBlock& f) {
    const Environment& e = Environment::Current();
    const Light* sun = Sun();
    // Negated to point towards the sun. Without one it points up, and the colour below is black.
    f.sunDirection = {sun ? -sun->Sceneling()->Forward() : Vector3::Up, 0};
    // In a sun of strength 1.6 and the light of a clear sky, surfaces look as bright as their colours were chosen.
    constexpr float SunPart = 0.82f, AmbientPart = 0.9f;
    f.sunColor = sun ? LightOf(sun->LightColor(), sun->Intensity() * SunPart) : Vector4{0, 0, 0, 0};
    f.ambientTop = LightOf(e.ambientTop, e.ambientStrength * AmbientPart);
    f.ambientSide = LightOf(e.ambientSide, e.ambientStrength * AmbientPart);
    f.ambientBottom = LightOf(e.ambientBottom, e.ambientStrength * AmbientPart);
    const Vector4 bounce = LightOf(e.groundBounce);
    f.bounce = {f.sunColor.x * bounce.x, f.sunColor.y * bounce.y, f.sunColor.z * bounce.z, sun ? e.sunSide : 0};
    f.skyTop = LightOf(e.skyTop);
    f.skyHorizon = LightOf(e.skyHorizon);
    f.skyBottom = LightOf(e.skyBottom);
    f.sky = {e.sunSize, e.sunGlow, e.clouds, 0};
    f.fog = {e.fogDensity, e.fogStart, e.fogDensity > 0 ? e.fogMost : 0, 0};
    // Wrapped every hour, because a float that kept growing would lose the fractions that smooth
    // animation needs.
    f.time = {float(std::fmod(Time::Now(), 3600.0)), float(std::fmod(Time::UnscaledNow(), 3600.0)), Time::Delta(), 0};
}

void Lighting::GatherLamps(const View& view) {
    static std::vector<std::pair<float, const Light*>> lamps;
    lamps.clear();
    for (const Light* light : Light::All()) {
        if (light->LightKind() == Light::Kind::Sun || !light->IsEnabled() || light->Intensity() <= 0 ||
            light->Range() <= 0)
            continue;
        const Vector3 position = light->Sceneling()->Position();
        // Sorted by the distance to the edge of the lamp's reach: 30 m away with a range of 25
        // gives 5 and comes before 12 m away with a range of 4, which gives 8.
        if (view.Sees(Bounds::Around(position, Vector3::One * (2 * light->Range()))))
            lamps.push_back({view.DistanceTo(position) - light->Range(), light});
    }
    if (lamps.size() > LightBlock::Most) {
        // Moves the nearest 128 to the front without sorting the rest, which are dropped.
        std::ranges::nth_element(lamps, lamps.begin() + LightBlock::Most);
        lamps.resize(LightBlock::Most);
    }
    std::ranges::sort(lamps); // a large box takes those near the eye
    s_Boxes.clear();
    for (const auto& [distance, light] : lamps) {
        const size_t i = s_Boxes.size();
        const Vector3 position = light->Sceneling()->Position();
        const bool isSpot = light->LightKind() == Light::Kind::Spot;
        const float half = Clamp(light->SpotAngle(), 1, 179) / 2 * ToRadians;
        s_Lamps.position[i] = {position, light->Range()};
        // Spots store the cosine of half their angle here and of 0.7 times that below: 40 degrees
        // give those of 20 and 14. No cosine reaches -2, which marks point lamps.
        s_Lamps.color[i] = {LightOf(light->LightColor(), light->Intensity()).XYZ(), isSpot ? std::cos(half) : -2};
        s_Lamps.direction[i] = {light->Sceneling()->Forward(), isSpot ? std::cos(half * 0.7f) : -2};
        s_Boxes.push_back(Bounds::Around(position, Vector3::One * (2 * light->Range())));
    }
    // Entries past the last lamp may be left from an earlier view, but LampsNear never returns
    // their indices.
    DeviceState::WriteBlock(DeviceState::LightBinding, std::as_bytes(std::span(&s_Lamps, 1)));
}

// Packs up to eight lamp indices into two words, a byte each, with 0xFF for an empty place.
// Indices stay below 128, so they can't be mistaken for it.
bool Lighting::LampsNear(const Bounds& box, uint32_t& first, uint32_t& second) {
    first = second = ~0u;
    // The eight most relevant: nearest relative to their range.
    std::array<std::pair<float, int>, 8> best;
    int count = 0;
    for (size_t i = 0; i < s_Boxes.size(); ++i) {
        if (!s_Boxes[i].Touches(box)) continue;
        const Vector3 position = s_Lamps.position[i].XYZ();
        // 0 inside the box, 1 at the end of the range: 4 m away with a range of 10 gives 0.4.
        // GatherLamps admits only positive ranges, so this never divides by zero.
        const float score = Distance(position, box.ClosestPoint(position)) / s_Lamps.position[i].w;
        if (score >= 1) continue;
        int at = count < 8 ? count++ : 8;
        if (at == 8 && score >= best[7].first) continue;
        // Insertion into a sorted list: worse entries move up a place, and when all eight are
        // taken the last is overwritten.
        for (at = std::min(at, 7); at > 0 && best[at - 1].first > score; --at) best[at] = best[at - 1];
        best[at] = {score, int(i)};
    }
    // Runs backwards so that the best lamp ends in the lowest byte: lamps 5 and 9 give 0xFFFF0905.
    for (int i = count; i-- > 0;) {
        uint32_t& word = i < 4 ? first : second;
        word = word << 8 | uint32_t(best[i].second);
    }
    return count > 0;
}

}
