#pragma once
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"

namespace App {

/// Sky, ambient light and fog as seen from under water.
struct UnderwaterLook {
    ENGINE_RECORD(UnderwaterLook)
    engine::Color skyTop, skyHorizon, skyBottom, ambient;
    float fogDensity = 0.035f; ///< fraction lost per metre
};

/// Hands the global lighting values (see EnviromentSettings) and the weather to the renderer: the two directional
/// lights, the sky, the ambient light and the fog. Small steps of the sun are eased, so that re-bakes do not show.
class Atmosphere final : public engine::Component {
    ENGINE_TYPE(Atmosphere)
public:
    /// Sand in the air, 0..1; it fades in and out over a few seconds.
    void SetDust(float amount) { m_WantedDust = amount; }
    /// Call it in each frame in which a rain is on its way: how much of the sky it covers, 0 to 1, or 0 for none.
    void GatherClouds(float cover) {
        m_IsRainComing = cover > 0;
        if (m_IsRainComing) m_RainCover = cover;
    }

private:
    /// The global lighting values.
    struct Values {
        engine::Color sun, moon, sky, ambient;
        float height = 1;   ///< of the sun, -1..1
        float daylight = 1; ///< 0..1
    };

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float deltaTime) override;
    void FollowGlobalValues();
    void FollowRain(float deltaTime);
    void ApplyLights() const;
    void ApplyAir() const;
    void ApplyGlow() const;

    engine::Ref<engine::Light> m_Sun, m_Moon;
    float m_SunIntensity = 1.85f, m_MoonIntensity = 0.3f;
    engine::Gradient m_Horizon;                        ///< over the height of the sun plus 0.5
    engine::Color m_BelowHorizon{0.82f, 0.87f, 0.91f}; ///< the haze there, as a share of the horizon's colour
    engine::Color m_GroundBounce{0.39f, 0.32f, 0.22f}; ///< see Environment
    float m_GroundHeight = 0;                          ///< metres
    float m_Clouds = 0.45f;                            ///< in dry weather, 0..1
    float m_FogStart = 45;                             ///< metres
    float m_FogDensity = 0.0008f;                      ///< in dry weather by day
    float m_NightFog = 0.4f;                           ///< the part of it that nights have
    float m_RainFogDensity = 0.003f, m_DustFogDensity = 0.0035f;
    engine::Color m_DustColor{0.93f, 0.76f, 0.52f};
    UnderwaterLook m_Underwater;
    engine::List<engine::Held<engine::Material>> m_Glowing; ///< windows and lamps, lit from dusk to dawn

    std::optional<Values> m_Values;
    float m_Dust = 0, m_WantedDust = 0;
    float m_Overcast = 0;  ///< 0..1
    float m_RainCover = 1; ///< of the last rain
    bool m_IsRainComing = false;
    engine::Environment m_Before; ///< comes back for the next scene
};

}
