/*
 * Before rendering, gathers the enabled voxel lights within reach of the camera, sorts them by
 * distance and copies the nearest onto a pool of engine lights. The choice is made anew each time,
 * so a pooled light may imitate another source from one frame to the next and has all its
 * properties set again. The pool grows on demand and never shrinks; spare lights are disabled.
 */
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/lights/VoxelLights.h"

namespace Zt::VoxelRendering {

/// On a device without voxel lighting, the voxel lights nearest to the camera get an engine light each.
class FallbackLights final : public engine::Component {
    ENGINE_TYPE(FallbackLights)
    struct Candidate {
        float distance;
        const App::VoxelLight* light;
    };

    void OnObjectEnabled() override {
        VoxelRenderingSystem::OnBeforeRenderingEvent().Add(this, &FallbackLights::Follow);
    }
    void OnObjectDisabled() override { VoxelRenderingSystem::OnBeforeRenderingEvent().RemoveAll(this); }

    void Follow() {
        m_Candidates.clear();
        // With voxel lighting the list stays empty, so the loop below switches off whatever lights
        // exist.
        if (VoxelRenderingSystem::Support() == VoxelRenderingSupport::Unsupported) FindNearest();
        while (m_Lights.size() < m_Candidates.size())
            m_Lights.Add(engine::Sceneling::Create("Fallback light", Sceneling())->AddComponent<engine::Light>());
        for (size_t i = 0; i < m_Lights.size(); ++i) {
            m_Lights[i]->SetEnabled(i < m_Candidates.size());
            if (i < m_Candidates.size()) Imitate(*m_Lights[i], m_Candidates[i]);
        }
    }

    void FindNearest() {
        // Relies on the phases doing nothing without a current camera.
        const engine::Vector3 eye = VoxelRenderingSystem::CurrentCamera()->Sceneling()->Position();
        VoxelLights::ForEachEnabled([&](const App::VoxelLight& light) {
            const float distance = Distance(eye, light.Sceneling()->Position());
            if (distance < m_Reach && StrengthOf(light) > 0) m_Candidates.push_back({distance, &light});
        });
        std::ranges::sort(m_Candidates, {}, &Candidate::distance);
        m_Cutoff = m_Reach;
        if (std::ssize(m_Candidates) <= m_Count) return;
        // Read before the list is cut: with 20 candidates and a count of 16, this is the distance
        // of the seventeenth.
        m_Cutoff = m_Candidates[m_Count].distance;
        m_Candidates.resize(m_Count);
    }

    static float StrengthOf(const App::VoxelLight& light) {
        const auto sun = App::DirectionalLightBakedBase::Instance();
        // A sky weight of 0.25 leaves such a light three quarters of its strength; at 1 it has
        // none, and FindNearest gives its place to another.
        const bool fadesByDay = sun && light.m_rendering == App::lightRendering::DayNight;
        return light.m_strenght * (fadesByDay ? 1 - sun->SkyWeight.x : 1);
    }

    /// It fades out before a nearer one takes its place.
    void Imitate(engine::Light& light, const Candidate& candidate) const {
        const App::VoxelLight& source = *candidate.light;
        light.Sceneling()->SetPose(source.Sceneling()->Position(), source.Sceneling()->Rotation());
        light.SetKind(source.m_type == App::lightType::Spot ? engine::Light::Kind::Spot : engine::Light::Kind::Point);
        // The angle acts as the squared sine of half the cone: 0.25 gives a half angle of 30
        // degrees and a cone of 60. The clamp keeps the root and the arcsine defined.
        light.SetSpotAngle(2 * std::asin(std::sqrt(engine::Clamp01(source.m_angle))) * engine::ToDegrees);
        light.SetColor(source.m_color);
        light.SetRange(source.m_range);
        // With a cutoff of 40 metres the last factor is 1 at 28, 0.5 at 34 and 0 at 40.
        light.SetIntensity(m_Intensity * StrengthOf(source) *
                           engine::InverseLerp(m_Cutoff, m_Cutoff * 0.7f, candidate.distance));
    }

    int m_Count = 16;
    float m_Reach = 80;       ///< metres from the camera
    float m_Intensity = 0.5f; ///< of an engine light, for a strength of 1
    float m_Cutoff = 0;       ///< metres to the nearest one that was left out
    std::vector<Candidate> m_Candidates;
    engine::List<engine::Ref<engine::Light>> m_Lights;
};

}

ENGINE_DESCRIBE(Zt::VoxelRendering::FallbackLights) {
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_Reach);
    ENGINE_FIELD(m_Intensity);
}
