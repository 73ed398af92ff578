#include "engine/core/Describe.h"
#include "engine/effects/Quads.h"
#include "engine/render/Camera.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelLight.h"
#include "world/rendering/voxel/lights/VoxelLights.h"

namespace App {

using engine::Color, engine::Vector3;

/// After dark, a soft glow around each lamp, and its light on the ground where the light volume does not reach: seen
/// from roofs and from the air, they draw the streets. All of them are one draw call.
class LampGlow final : public engine::Component {
    ENGINE_TYPE(LampGlow)
    static constexpr const char* Name = "lamp glow";

    void OnObjectEnabled() override {
        engine::Drawing::AddCollector(
            Name, [this](engine::DrawList& list, const engine::View& view) { Collect(list, view); });
    }
    void OnObjectDisabled() override { engine::Drawing::Remove(Name); }

    void Collect(engine::DrawList& list, const engine::View& view) const {
        const auto sun = DirectionalLightBakedBase::Instance();
        const float night = sun ? 1 - sun->SkyWeight.x : 0;
        if (night <= 0 || view.isOrthographic || !m_Material) return;
        const Vector3 right = view.rotation * Vector3::Right, up = view.rotation * Vector3::Up;
        engine::Quads quads(list, *m_Material, view.position, nullptr, 0);
        for (const Zt::VoxelRendering::LightBakedDataKiln& lamp : Zt::VoxelRendering::VoxelLights::Lights()) {
            if (!lamp.enabled || !lamp.hasBulb || lamp.rendering != uint8_t(lightRendering::DayNight)) continue;
            const float distance = view.DistanceTo(lamp.wPos);
            if (distance > m_Reach || !view.Sees(engine::Bounds::Around(lamp.wPos, Vector3::One * (2 * m_PoolRadius))))
                continue;
            const float shown =
                night * std::min(lamp.strenght / 2, 1.0f) * engine::InverseLerp(m_Reach, m_Reach * 0.7f, distance);
            const Color color =
                Color{float(lamp.color.r), float(lamp.color.g), float(lamp.color.b)} * (1 / 255.0f) * m_Tint;
            const auto add = [&](Vector3 at, Vector3 x, Vector3 z, float strength) {
                quads.Add({at - x - z, at + x - z, at + x + z, at - x + z},
                          engine::Quads::Pack({color.r, color.g, color.b, strength * shown}));
            };
            const float radius = m_GlowRadius + distance * m_GlowGrowth; // never less than a few pixels
            add(lamp.wPos, right * radius, up * radius, m_GlowStrength);
            const float pool = engine::InverseLerp(m_PoolStart, m_PoolStart * 2, distance);
            if (pool > 0 && lamp.forward.y < -0.8f)
                add(lamp.wPos + Vector3::Down * m_Height, Vector3::Right * m_PoolRadius,
                    Vector3::Forward * m_PoolRadius, pool * m_PoolStrength);
        }
    }

    engine::Held<engine::Material> m_Material;
    Color m_Tint{1, 0.85f, 0.62f}; ///< warmer than the lamps' light, or it looks white over the blue night
    float m_Reach = 500;           ///< metres from the camera
    float m_GlowRadius = 0.6f;     ///< metres
    float m_GlowGrowth = 0.005f;   ///< metres more for each metre of distance
    float m_GlowStrength = 0.7f;   ///< 0..1
    float m_PoolStart = 60;        ///< metres from the camera where the light on the ground begins to show
    float m_PoolRadius = 9;        ///< metres
    float m_PoolStrength = 0.45f;  ///< 0..1
    float m_Height = 4.6f;         ///< metres from a lamp down to just above the ground
};

}

ENGINE_DESCRIBE(App::LampGlow) {
    ENGINE_FIELD(m_Material);
    ENGINE_FIELD(m_Tint);
    ENGINE_FIELD(m_Reach);
    ENGINE_FIELD(m_GlowRadius);
    ENGINE_FIELD(m_GlowGrowth);
    ENGINE_FIELD(m_GlowStrength);
    ENGINE_FIELD(m_PoolStart);
    ENGINE_FIELD(m_PoolRadius);
    ENGINE_FIELD(m_PoolStrength);
    ENGINE_FIELD(m_Height);
}
