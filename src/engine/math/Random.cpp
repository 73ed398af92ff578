#include "engine/math/Random.h"

namespace engine {
namespace {

std::atomic<uint64_t> s_Steps{uint64_t(std::chrono::system_clock::now().time_since_epoch().count())};

/// 64 even bits, also from workers.
uint64_t Next() {
    uint64_t x = s_Steps.fetch_add(0x9E3779B97F4A7C15ull, std::memory_order_relaxed);
    x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9ull;
    x = (x ^ x >> 27) * 0x94D049BB133111EBull;
    return x ^ x >> 31;
}

}

void Random::Seed(uint64_t seed) { s_Steps = seed; }

int Random::Range(int min, int max) {
    const int64_t span = int64_t(max) - min; // reversed, `min` still belongs to the range and `max` does not
    const int64_t offset = int64_t((Next() >> 32) * uint64_t(std::abs(span)) >> 32);
    return int(span < 0 ? min - offset : min + offset);
}

float Random::Range(float min, float max) {
    return float(min + (double(max) - min) * (double(Next() >> 40) / 0xFFFFFF));
}

Vector3 Random::InsideUnitSphere() {
    for (;;) {
        const Vector3 p{Range(-1.0f, 1.0f), Range(-1.0f, 1.0f), Range(-1.0f, 1.0f)};
        if (p.LengthSquared() <= 1) return p;
    }
}

Vector3 Random::OnUnitSphere() {
    const float height = Range(-1.0f, 1.0f), angle = Range(0.0f, 2 * Pi), radius = std::sqrt(1 - height * height);
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

Vector2 Random::InsideUnitCircle() {
    const float angle = Range(0.0f, 2 * Pi), radius = std::sqrt(Value());
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

}
