/*
 * Answers from a cache of ray casts, one for each cube of a metre, and extends every hit to a
 * plane so that places in a cube follow its slope.
 */
#include "engine/effects/GroundBelow.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"

#include <unordered_map>

namespace engine {

namespace {

constexpr float Above = 0.4f, Below = 3; ///< metres that are looked through
constexpr double Kept = 1.5;             ///< seconds
constexpr size_t MostKept = 4000;
constexpr float None = -1e6f;

struct Ground {
    Vector3 point, normal; ///< the normal is zero where there is none
    double until = 0;
};

Ground FindGround(Vector3 place) {
    std::array<RayHit, 8> hits;
    const int count = Physics::CastRay(hits, place, Vector3::Down, 1 + Above + Below, {.hitsTriggers = false});
    // Takes the first reported hit that has no body and is not too steep: a normal with y above
    // 0.3 leans less than about 72 degrees.
    for (const RayHit& hit : std::span(hits).first(size_t(count)))
        if (!hit.body && hit.normal.y > 0.3f) return {hit.point, hit.normal};
    return {};
}

}

float GroundBelow(Vector3 place) {
    static std::unordered_map<uint64_t, Ground> known;
    static double last = 0;
    const double now = Time::UnscaledNow();
    if (now < last || known.size() > MostKept) known.clear();
    last = now;
    const Vector3 cell{std::floor(place.x), std::floor(place.y), std::floor(place.z)};
    constexpr uint64_t Bits = (1 << 21) - 1;
    // Each axis keeps its low 21 bits, so cell -1 becomes 2097151 and negative cells stay
    // distinct.
    const uint64_t key = (uint64_t(int64_t(cell.x)) & Bits) << 42 | (uint64_t(int64_t(cell.y)) & Bits) << 21 |
                         (uint64_t(int64_t(cell.z)) & Bits);
    Ground& ground = known[key];
    if (ground.until <= now) {
        // For cell height 2 the ray runs from 3.4 down to -1, 3 m below the cube.
        ground = FindGround({cell.x + 0.5f, cell.y + 1 + Above, cell.z + 0.5f});
        ground.until = now + Kept;
    }
    if (ground.normal == Vector3::Zero) return None;
    const Vector3 aside = place - ground.point;
    return ground.point.y - (aside.x * ground.normal.x + aside.z * ground.normal.z) / ground.normal.y;
}

}
