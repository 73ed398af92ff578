#pragma once
#include "engine/physics/Collider.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"

namespace App {

/// Light, sky and air at one height of the sun, or under water.
struct DayLook {
    ENGINE_RECORD(DayLook)
    float height = 1; ///< of the sun: 1 above us, 0 on the horizon, -1 below our feet
    engine::Color sunColor, skyTop, skyHorizon, skyBottom, ambientTop, ambientSide, ambientBottom;
    float sun = 0, moon = 0;   ///< strength
    float clouds = 0.45f;      ///< 0 none, 1 overcast
    float fogStart = 40;       ///< metres
    float fogDensity = 0.001f; ///< part lost in one metre
    float glow = 0;            ///< of windows and lamps, 0..1
};

/// Colours sky, light and air by the height of the sun, which others move, and lights lamps and windows in the evening.
class DayLight final : public engine::Component {
    ENGINE_TYPE(DayLight)
public:
    /// Turns the sun to a height above the horizon, in degrees; at night it is below.
    void SetSun(float degrees);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
    DayLook Now() const;

    engine::Ref<engine::Light> m_Sun, m_Moon;
    engine::List<DayLook> m_Looks; ///< from the highest sun to the lowest
    DayLook m_Underwater;
    engine::List<engine::Held<engine::Material>> m_Glowing; ///< windows and lamps
    engine::Ref<engine::Sceneling> m_Lamps;                 ///< active at night only
    engine::List<engine::Ref<engine::Collider>> m_Waters;
    engine::Environment m_Before; ///< comes back for the next scene
};

}
