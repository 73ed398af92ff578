#pragma once
#include "engine/scene/Component.h"
#include "world/weather/WeatherSampling.h"

namespace Zt::WeatherSystem {

/// Sends the weather to the shaders whenever it changes, and owns the sampler that tells effects how wet a point is.
class WeatherController : public engine::Component {
    ENGINE_TYPE(WeatherController)
public:
    /// The callback comes at the end of the next frame; for a ray, only if it hits a weather surface. Without an
    /// enabled controller nothing happens.
    static void RegisterSamplingCallback(const RaycastCommand& command, const SamplingCallback& callback);
    static void RegisterSamplingCallback(engine::Vector3 position, engine::Vector3 normal,
                                         const SamplingCallback& callback);

    const engine::Held<WeatherSystem::WeatherData>& WeatherData() const { return weatherData; }
    const engine::Held<WeatherSystem::WeatherMapData>& WeatherMapData() const { return weatherMapData; }

protected:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    void OnLateFrame(float) override;

private:
    void OnDataChanged(const WeatherSystem::WeatherData& data);
    void OnMapChanged(const WeatherSystem::WeatherMapData& map);

    static engine::Ref<WeatherController> active; ///< the one enabled last
    engine::Held<WeatherSystem::WeatherData> weatherData;
    engine::Held<WeatherSystem::WeatherMapData> weatherMapData;
    engine::Held<engine::Texture> m_rippleSource, m_rippleFrames; ///< as authored, and as an array
    std::shared_ptr<WeatherSamplingController> m_weatherSamplingController;
};

/// For testing by hand: samples the weather at its position, or where its forward ray hits, in every physics step.
class TestWeatherSampling final : public engine::Component {
    ENGINE_TYPE(TestWeatherSampling)
public:
    WeatherSample result = 0;
    bool useRaycast = false;

private:
    void OnPhysicsStep(float) override;
    void Store(WeatherSample sample) { result = sample; }
};

}

namespace App::Weathers {

class CustomWeatherController final : public Zt::WeatherSystem::WeatherController {
    ENGINE_TYPE(CustomWeatherController)
};

}
