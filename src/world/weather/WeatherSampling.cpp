/*
 * Answers how wet the ground is at given points by evaluating the weather map and its mask on a
 * worker. Requests go into the buffer that Next returns. Schedule casts the rays at once, lines up
 * their hits before the directly requested points and starts the job; Complete waits for it, calls
 * back and empties the buffer. The controller alternates the buffers, so that with two or more of
 * them new requests never touch lists that a running job reads.
 */
#include "world/weather/WeatherSampling.h"
#include "engine/core/Log.h"
#include "world/weather/WeatherParticles.h"

namespace Zt::WeatherSystem {

using engine::Clamp01, engine::Held, engine::Vector3, engine::Vector4;

/// The red of a picture that repeats over the world, 0..1.
static float RedAt(const engine::Picture& picture, Vector4 tiling, Vector4 point) {
    // Only the fraction counts, so the picture repeats on the negative side too: -0.25 becomes
    // 0.75, which is pixel 192 of 256. The clamp catches a fraction that rounds up to 1.
    const auto pixel = [](float coordinate, int size) {
        return std::clamp(int((coordinate - std::floor(coordinate)) * float(size)), 0, size - 1);
    };
    // x and y of the tiling scale, z and w shift. World x picks the column and world z the row.
    const int column = pixel(tiling.x * (point.x - tiling.z), picture.width);
    const int row = pixel(tiling.y * (point.z - tiling.w), picture.height);
    return float(picture.pixels[size_t(column + row * picture.width) * 4]) / 255;
}

WeatherSample SampleWeatherMapJob::Sample(Vector4 point) const {
    const float map = RedAt(weatherMap, mapTilingAndOffset, point);
    // Tilted ground counts as higher and therefore drier: with w = 0.5 even a black mask reaches
    // the cap of 0.5, while with w = 1 the mask alone decides.
    const float height = engine::Clamp(RedAt(weatherMask, maskTilingAndOffset, point) + 1 - point.w, 0, 0.5f);
    const float level = std::max(Clamp01(2 * map - 1), waterControls.x * Clamp01(map * waterControls.y));
    // The edge of a puddle runs from low to high. Level 0.4 and sharpness 0.1 give 0.3 to 0.44:
    // height 0.3 yields 0, 0.37 yields 127 and 0.44 yields 255.
    const float sharpness = waterControls.z, low = level - sharpness, high = (1 + sharpness) * level;
    // Without a width the edge is a hard step, and the division below would have a zero divisor. A
    // height equal to the level is dry.
    if (high <= low) return height < level ? 0 : 255;
    const float t = Clamp01((height - low) / (high - low));
    return WeatherSample(255 * t * t * (3 - 2 * t));
}

WeatherSamplingData::WeatherSamplingData(int capacity, const Held<WeatherData>& weather,
                                         const Held<WeatherMapData>& map)
    : m_weatherData(weather), m_data(map) {
    try {
        m_color32s = map->AsPicture();
        m_weatherMaskColors32s = weather->Mask()->ReadPicture();
    } catch (const engine::Error& error) {
        engine::Log::Error("{0}", error.what());
        return;
    }
    // The capacity only reserves memory; more requests than that still fit.
    m_requestedPoints.reserve(capacity);
    m_sampleCallbacks.reserve(capacity);
    m_points.reserve(capacity);
    m_results.reserve(capacity);
    m_isCreated = true;
}

void WeatherSamplingData::RegisterRaycastCallback(const RaycastCommand& command, const SamplingCallback& callback) {
    if (!m_isCreated) return;
    m_commands.push_back(command);
    m_raycastCallbacks.push_back(callback);
}

void WeatherSamplingData::RegisterSamplingCallback(Vector3 position, Vector3 normal, const SamplingCallback& callback) {
    if (!m_isCreated) return;
    m_requestedPoints.emplace_back(position, normal.y);
    m_sampleCallbacks.push_back(callback);
}

void WeatherSamplingData::Schedule() {
    if (m_commands.empty() && m_requestedPoints.empty()) return;
    for (const auto& [ray, filter] : m_commands) {
        const engine::RayHit& hit =
            m_hits.emplace_back(engine::Physics::CastRay(ray.origin, ray.direction, ray.distance, filter));
        // Every ray adds a hit and a point, even when it misses, so index i means the same ray in
        // all lists. The formula sharpens the tilt: a normal.y of 1 stays 1, 0.9 becomes 0.5 and
        // 0.8 becomes 0.
        m_points.emplace_back(hit.point, 5 * hit.normal.y - 4);
    }
    m_points.insert(m_points.end(), m_requestedPoints.begin(), m_requestedPoints.end());
    m_results.resize(m_points.size());
    constexpr float HighestPuddles = 0.8f;
    const WeatherData& weather = *m_weatherData;
    // The settings are read here and copied, but the pictures are held by reference, so this
    // buffer must live and stay in place until the job is done.
    const SampleWeatherMapJob job{m_color32s,
                                  m_weatherMaskColors32s,
                                  m_data->TilingAndOffset(),
                                  ShaderUtility::TilingAndOffset(weather.MaskTilingAndOffset()),
                                  {std::min(weather.Puddles(), HighestPuddles), weather.WaterPuddlesMax(),
                                   weather.WaterPuddlesBlendSharpness(), weather.WaterWetnessBlendSharpness()}};
    m_raycastRayHandle = engine::Jobs::Run([this, job] {
        std::ranges::transform(m_points, m_results.begin(), [&](Vector4 point) { return job.Sample(point); });
    });
}

void WeatherSamplingData::Complete() {
    m_raycastRayHandle.Complete();
    for (size_t i = 0; i < m_results.size(); ++i) {
        const bool isRay = i < m_hits.size();
        if (isRay && !WeatherParticleController::TryGetColliderSurface(m_hits[i].collider)) continue;
        // With 3 rays and 2 points, result 4 belongs to m_sampleCallbacks[1].
        const SamplingCallback& callback = isRay ? m_raycastCallbacks[i] : m_sampleCallbacks[i - m_hits.size()];
        if (callback) engine::Guarded(nullptr, "weather sample", [&] { callback(m_results[i]); });
    }
    Clear();
}

void WeatherSamplingData::Clear() {
    [](auto&... lists) { (lists.clear(), ...); }(m_raycastCallbacks, m_sampleCallbacks, m_commands, m_hits,
                                                 m_requestedPoints, m_points, m_results);
}

WeatherSamplingController::WeatherSamplingController(int capacity, const Held<WeatherData>& weather,
                                                     const Held<WeatherMapData>& map, int bufferCount) {
    for (int i = 0; i < bufferCount; ++i) m_buffers.emplace_back(capacity, weather, map);
}

// Needs at least one buffer. Completing comes first, so a request made by a callback in the next
// buffer is scheduled in the same call.
void WeatherSamplingController::Update() {
    m_buffers[m_lastBuffer].Complete();
    Next().Schedule();
    Swap();
}

}
