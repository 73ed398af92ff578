// Small components of the weather's templates.
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "world/rendering/Atmosphere.h"
#include "world/weather/WeatherManager.h"

namespace App::Weathers {

/// Makes the sound beside a particle system as loud as the rain is dense.
class RainSound final : public engine::Component {
    ENGINE_TYPE(RainSound)
private:
    void OnFrame(float) override {
        FindComponent<engine::AudioSource>()->SetVolume(FindComponent<engine::Particles>()->m_Rate * m_VolumePerRate);
    }
    float m_VolumePerRate = 0.0005f; ///< for each drop a second
};

/// Covers the sky before the first drops of the weather manager beside it.
class RainClouds final : public engine::Component {
    ENGINE_TYPE(RainClouds)
private:
    void OnFrame(float) override {
        const auto rain = FindComponent<WeatherManager>();
        if (!m_Atmosphere) m_Atmosphere = engine::Scenes::Find<Atmosphere>();
        constexpr float Full = 0.8f; // a drizzle leaves gaps for the sun
        if (m_Atmosphere)
            m_Atmosphere->GatherClouds(
                rain && rain->IsRainGathering() ? std::min(1.0f, rain->Settings().WeatherMaxValue / Full) : 0);
    }
    engine::Ref<Atmosphere> m_Atmosphere;
};

/// Fills the air with dust while it is shown, and keeps its drifting sand around the camera.
class DesertAir final : public engine::Component {
    ENGINE_TYPE(DesertAir)
private:
    void OnObjectEnabled() override { SetDust(1); }
    void OnObjectDisabled() override { SetDust(0); }
    void OnLateFrame(float) override {
        if (const auto camera = engine::Camera::Main()) Sceneling()->SetPosition(camera->Sceneling()->Position());
    }
    static void SetDust(float amount) {
        if (const auto atmosphere = engine::Scenes::Find<Atmosphere>()) atmosphere->SetDust(amount);
    }
};

}

ENGINE_DESCRIBE(App::Weathers::RainSound) { ENGINE_FIELD(m_VolumePerRate); }
ENGINE_DESCRIBE(App::Weathers::DesertAir) {}
ENGINE_DESCRIBE(App::Weathers::RainClouds) {}
