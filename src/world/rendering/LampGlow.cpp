#include "engine/core/Describe.h"
#include "engine/effects/Quads.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Shader.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelLight.h"
#include "world/rendering/voxel/lights/VoxelLights.h"
#include "world/rendering/water/WaterSystem.h"

namespace App {

using engine::Color, engine::InverseLerp, engine::Vector3;
using Zt::VoxelRendering::LightBakedDataKiln, Zt::VoxelRendering::VoxelLights;

/// After dark, a soft glow around each lamp and headlight, and the lamps' light on the ground where the light volume
/// does not reach: seen from roofs and from the air, they draw the streets. Water and wet streets mirror what shines
/// above them. All of it is one draw call.
class LampGlow final : public engine::Component {
    ENGINE_TYPE(LampGlow)
    static constexpr const char* Name = "lamp glow";
    static constexpr int CheckEvery = 12; ///< frames between two looks at a lamp's reflection

    static inline const engine::Filter s_Solid{
        .layers = LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::NotClimb}), .hitsTriggers = false};

    struct Mirror {
        float height = 0;
        float clearness = 1; ///< 0..1
        bool isWater = false;
    };

    /// Of one lamp.
    struct Reflection {
        float shown = 0; ///< 0..1
        Mirror mirror;
    };

    void OnObjectEnabled() override {
        engine::Drawing::AddCollector(
            Name, [this](engine::DrawList& list, const engine::View& view) { Collect(list, view); });
    }
    void OnObjectDisabled() override { engine::Drawing::Remove(Name); }
    void OnLateFrame(float) override { FindReflections(); }

    static float Night() {
        const auto sun = DirectionalLightBakedBase::Instance();
        return sun ? 1 - sun->SkyWeight.x : 0;
    }
    static bool IsStreetLamp(const LightBakedDataKiln& lamp) {
        return lamp.enabled && lamp.hasBulb && lamp.rendering == uint8_t(lightRendering::DayNight);
    }
    /// Beams that burn at any time belong to vehicles.
    static bool IsHeadlight(const LightBakedDataKiln& lamp) {
        return lamp.enabled && lamp.hasBulb && lamp.rendering == uint8_t(lightRendering::Always) &&
               lamp.type == uint8_t(lightType::Spot);
    }

    /// Shop windows and neon signs shine down aslant.
    static bool IsWindow(const LightBakedDataKiln& lamp) {
        return lamp.enabled && !lamp.hasBulb && lamp.rendering == uint8_t(lightRendering::DayNight) &&
               lamp.forward.y > -0.97f;
    }

    void FindReflections() {
        const auto camera = engine::Camera::Main();
        if (!camera || Night() <= 0) return m_Reflections.clear();
        VoxelLights::UpdateLightsJob(); // or the volume's next update comes after the car has left its lamps behind
        const Vector3 eye = camera->Sceneling()->Position();
        const bool isWet =
            engine::Shader::IsGlobalKeyword("WET_WEATHER") &&
            engine::ShaderValues::Global().GetVector("Zt_WEATHER_SYSTEM_WATER_CONTROLS").x > m_LeastPuddles;
        const std::span<const LightBakedDataKiln> lamps = VoxelLights::Lights();
        const bool areNew = m_Reflections.empty();
        m_Reflections.resize(lamps.size());
        m_Turn = (m_Turn + 1) % CheckEvery;
        for (size_t i = areNew ? 0 : size_t(m_Turn); i < lamps.size(); i += areNew ? 1 : CheckEvery) {
            Reflection& reflection = m_Reflections[i];
            const std::optional<Mirror> mirror = MirrorBelow(lamps[i], eye, isWet);
            const bool isSeen = mirror && !IsHidden(lamps[i].wPos, eye);
            if (isSeen) reflection.mirror = *mirror;
            reflection.shown = engine::MoveTowards(reflection.shown, isSeen ? 1.0f : 0.0f, areNew ? 1 : 0.34f);
        }
    }

    /// Soil and sand drink the rain, and slabs are rougher than asphalt.
    static float ClearnessOf(const engine::RayHit& ground) {
        constexpr float Slabs = 0.3f;
        if (ground.object->Tag() == Tags::Grass) return 0;
        const auto area = ground.object->FindComponent<engine::NavGround>();
        const bool isAsphalt =
            area && (area->m_Area == "Road" || area->m_Area == "DesertRoad" || area->m_Area == "Crossing");
        return isAsphalt ? 1 : Slabs;
    }

    /// The surface that mirrors a lamp, if there is one.
    std::optional<Mirror> MirrorBelow(const LightBakedDataKiln& lamp, Vector3 eye, bool isWet) const {
        if (!IsStreetLamp(lamp) && !IsHeadlight(lamp) && !IsWindow(lamp)) return {};
        const float distance = Distance(lamp.wPos, eye), ground = engine::Environment::Current().groundHeight;
        if (distance > m_Reach) return {};
        const auto above = [&](float height) { // the place that mirrors it if the surface has that height
            const float eyeHeight = eye.y - height, lampHeight = lamp.wPos.y - height;
            const float part = eyeHeight > 0 && lampHeight > 0 ? eyeHeight / (eyeHeight + lampHeight) : 0;
            return Lerp(eye, lamp.wPos, part).Flat() + Vector3::Up * height;
        };
        if (const engine::RayHit hit =
                engine::Physics::CastRay(above(ground) + Vector3::Up, Vector3::Down, 2, s_Solid)) {
            const float clearness = isWet && distance < m_WetReach ? ClearnessOf(hit) : 0;
            return clearness > 0 ? std::optional(Mirror{ground + 0.1f, clearness})
                                 : std::nullopt; // pavements lie higher
        }
        if (Zt::Water::WaterSystem::WaterCheck(above(m_WaterHeight - 0.2f))) return Mirror{m_WaterHeight, 1, true};
        return {};
    }

    static bool IsHidden(Vector3 lamp, Vector3 eye) {
        constexpr float Housing = 1.6f; // metres, of a lamp and its post
        const Vector3 way = lamp - eye;
        const float distance = way.Length();
        return distance > Housing &&
               bool(engine::Physics::CastRay(eye, way * (1 / distance), distance - Housing, s_Solid));
    }

    void Collect(engine::DrawList& list, const engine::View& view) const {
        const float night = Night();
        if (night <= 0 || view.isOrthographic || !m_Material) return;
        engine::Quads quads(list, *m_Material, view.position, nullptr, 0);
        const std::span<const LightBakedDataKiln> lamps = VoxelLights::Lights();
        for (size_t i = 0; i < lamps.size(); ++i) {
            const LightBakedDataKiln& lamp = lamps[i];
            const bool isHeadlight = IsHeadlight(lamp), isWindow = IsWindow(lamp);
            const float distance = view.DistanceTo(lamp.wPos);
            if ((!isHeadlight && !isWindow && !IsStreetLamp(lamp)) || distance > m_Reach) continue;
            const float shown =
                night * std::min(lamp.strenght / 2, 1.0f) * InverseLerp(m_Reach, m_Reach * 0.7f, distance);
            Color color = Color{float(lamp.color.r), float(lamp.color.g), float(lamp.color.b)} * (1 / 255.0f);
            if (!isHeadlight) color = color * m_Tint;
            const Reflection mirrored = i < m_Reflections.size() ? m_Reflections[i] : Reflection{};
            const auto add = [&](Vector3 bulb, float size, float strength) {
                color.a = strength * shown;
                if (mirrored.shown > 0) AddReflection(quads, view.position, bulb, mirrored, size, color);
                if (!isWindow && view.Sees(engine::Bounds::Around(lamp.wPos, Vector3::One * (2 * m_PoolRadius))))
                    AddGlow(quads, view, bulb, size, color);
            };
            if (isHeadlight) {
                const float facing = Dot(lamp.forward, (view.position - lamp.wPos) * (1 / std::max(distance, 0.1f)));
                const Vector3 aside = Cross(Vector3::Up, lamp.forward).Unit() * (lamp.bulbsApart / 2);
                if (facing <= 0) continue;
                add(lamp.wPos + aside, 0.7f, std::sqrt(facing));
                if (lamp.bulbsApart > 0) add(lamp.wPos - aside, 0.7f, std::sqrt(facing));
                continue;
            }
            if (isWindow) {
                add(lamp.wPos, 2, 0.4f);
                continue;
            }
            add(lamp.wPos, 1, m_GlowStrength);
            const float pool = InverseLerp(m_PoolStart, m_PoolStart * 2, distance);
            if (pool > 0 && lamp.forward.y < -0.8f) {
                color.a = pool * m_PoolStrength * shown;
                AddFlat(quads, lamp.wPos + Vector3::Down * m_Height, Vector3::Right * m_PoolRadius,
                        Vector3::Forward * m_PoolRadius, color);
            }
        }
    }

    float Radius(float distance, float size) const { return size * m_GlowRadius + distance * m_GlowGrowth; }

    void AddGlow(engine::Quads& quads, const engine::View& view, Vector3 bulb, float size, Color color) const {
        const float radius = Radius(view.DistanceTo(bulb), size); // never less than a few pixels
        AddFlat(quads, bulb, view.rotation * Vector3::Right * radius, view.rotation * Vector3::Up * radius, color);
    }

    static void AddFlat(engine::Quads& quads, Vector3 at, Vector3 x, Vector3 z, Color color) {
        quads.Add({at - x - z, at + x - z, at + x + z, at - x + z}, engine::Quads::Pack(color));
    }

    /// Where on the way from the foot of the eye to that of a lamp a surface mirrors it that is tilted by so many
    /// radians, 0..1.
    static float MirrorPart(float eye, float lamp, float way, float tilt) {
        float from = 0, to = 1;
        for (int i = 0; i < 10; ++i) {
            const float part = (from + to) / 2;
            const float needed = (std::atan2(eye, way * part) - std::atan2(lamp, way * (1 - part))) / 2;
            (needed > tilt ? from : to) = part;
        }
        return (from + to) / 2;
    }

    /// Waves and rough asphalt draw it out towards the eye.
    void AddReflection(engine::Quads& quads, Vector3 eye, Vector3 bulb, Reflection reflection, float size,
                       Color color) const {
        const Mirror& mirror = reflection.mirror;
        const float above = eye.y - mirror.height, height = bulb.y - mirror.height;
        const Vector3 way{bulb.x - eye.x, 0, bulb.z - eye.z}, foot{eye.x, mirror.height, eye.z};
        const float length = way.Length();
        if (above < 0.3f || height < 0.1f || length < 1) return;
        const Vector3 side = Cross(Vector3::Up, way) * (Radius(length, size) * m_ReflectionWidth / length);
        const float near = MirrorPart(above, height, length, m_Roughness),
                    far = MirrorPart(above, height, length, -m_Roughness);
        // The lights along the bridge's cables would draw a thick zigzag.
        constexpr float Low = 12, Least = 0.2f; // metres above the water
        color.a *= reflection.shown * m_ReflectionStrength * engine::Clamp(Low / height, Least, 1);
        if (!mirror.isWater) { // from above one sees the ground itself, and no flame that burns on it
            constexpr float Level = 0.15f, Steep = 0.45f;
            color.a *= mirror.clearness * InverseLerp(Steep, Level, (above + height) / length);
        }
        quads.Add({foot + way * near - side * near, foot + way * near + side * near, foot + way * far + side * far,
                   foot + way * far - side * far},
                  engine::Quads::Pack(color));
    }

    engine::Held<engine::Material> m_Material;
    Color m_Tint{1, 0.85f, 0.62f}; ///< warmer than the lamps' light, or it looks white over the blue night
    float m_Reach = 900;           ///< metres from the camera
    float m_GlowRadius = 0.6f;     ///< metres
    float m_GlowGrowth = 0.005f;   ///< metres more for each metre of distance
    float m_GlowStrength = 0.7f;   ///< 0..1
    float m_PoolStart = 60;        ///< metres from the camera where the light on the ground begins to show
    float m_PoolRadius = 9;        ///< metres
    float m_PoolStrength = 0.45f;  ///< 0..1
    float m_Height = 4.6f;         ///< metres from a lamp down to just above the ground
    float m_WaterHeight = 17.62f;  ///< of the sea and the canals
    float m_WetReach = 90;         ///< metres to the farthest lamp that a wet street mirrors
    float m_LeastPuddles = 0.05f;  ///< on a street that mirrors lamps, 0..1
    float m_Roughness = 0.09f;     ///< radians between the steepest ripples that mirror lamps and the level
    float m_ReflectionWidth = 1.3f;
    float m_ReflectionStrength = 1; ///< 0..1

    std::vector<Reflection> m_Reflections; ///< one for each lamp
    int m_Turn = 0;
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
    ENGINE_FIELD(m_WaterHeight);
    ENGINE_FIELD(m_WetReach);
    ENGINE_FIELD(m_LeastPuddles);
    ENGINE_FIELD(m_Roughness);
    ENGINE_FIELD(m_ReflectionWidth);
    ENGINE_FIELD(m_ReflectionStrength);
}
