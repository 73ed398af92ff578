#pragma once
#include "engine/core/Jobs.h"
#include "engine/physics/Physics.h"
#include "world/weather/WeatherData.h"

namespace Zt::WeatherSystem {

/// 0 lies under the local water level, 255 is dry, and values between are the edge of a puddle.
using WeatherSample = uint8_t;
using SamplingCallback = engine::Listener<WeatherSample>;

struct RaycastCommand {
    engine::RayTask ray;
    engine::Filter filter;
};

/// Evaluates the weather map and the mask as weather.glsl does.
struct SampleWeatherMapJob {
    /// w of the point: 1 on level ground, less where it is tilted.
    WeatherSample Sample(engine::Vector4 point) const;

    const engine::Picture &weatherMap, &weatherMask;
    engine::Vector4 mapTilingAndOffset, maskTilingAndOffset;
    engine::Vector4 waterControls; ///< puddles, the map's weight, and the widths of the two edges
};

/// The requests of one frame.
class WeatherSamplingData {
public:
    /// Copies the pixels of map and mask. Without either it logs an error and ignores all requests.
    WeatherSamplingData(int capacity, const engine::Held<WeatherData>& weather,
                        const engine::Held<WeatherMapData>& map);
    WeatherSamplingData(const WeatherSamplingData&) = delete;
    ~WeatherSamplingData() { m_raycastRayHandle.Complete(); }

    void RegisterRaycastCallback(const RaycastCommand& command, const SamplingCallback& callback);
    void RegisterSamplingCallback(engine::Vector3 position, engine::Vector3 normal, const SamplingCallback& callback);
    /// Casts the rays and starts the evaluation on a worker.
    void Schedule();
    /// Answers rays that hit a weather surface, then points, each in the order of their registration.
    void Complete();

private:
    void Clear();

    engine::Held<WeatherData> m_weatherData;
    engine::Held<WeatherMapData> m_data;
    engine::Picture m_color32s, m_weatherMaskColors32s;
    std::vector<SamplingCallback> m_raycastCallbacks, m_sampleCallbacks;
    std::vector<RaycastCommand> m_commands;
    std::vector<engine::RayHit> m_hits;
    std::vector<engine::Vector4> m_requestedPoints;
    std::vector<engine::Vector4> m_points; ///< the ray hits, then the requested points
    std::vector<WeatherSample> m_results;
    engine::JobHandle m_raycastRayHandle;
    bool m_isCreated = false;
};

/// A ring of request buffers: with two, what is asked in one frame is answered at the end of the next.
class WeatherSamplingController {
public:
    WeatherSamplingController(int capacity, const engine::Held<WeatherData>& weather,
                              const engine::Held<WeatherMapData>& map, int bufferCount);

    /// The buffer that takes new requests.
    WeatherSamplingData& Next() { return m_buffers[GetNextBufferId()]; }
    /// Once a frame.
    void Update();

private:
    size_t GetNextBufferId() const { return (m_lastBuffer + 1) % m_buffers.size(); }
    void Swap() { m_lastBuffer = GetNextBufferId(); }

    std::deque<WeatherSamplingData> m_buffers;
    size_t m_lastBuffer = 0; ///< the one whose job runs
};

}
