#include "activities/farming/plants/FieldDetailsController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/math/Vector.h"
#include "engine/render/Camera.h"
#include "engine/scene/Runlet.h"
#include "rendering/world/details/DetailsInstancedRendererExtensions.h"

namespace Zt::Farm::Experimental {

/// A trial of crop details: each instance grows by itself through four stages, and the camera mows them.
class FarmFieldExperimental final : public App::CropDetailsBase {
    ENGINE_TYPE(FarmFieldExperimental)
public:
    void CutCropProgressInSphere(engine::Vector3 position, float distance) {
        for (const size_t i : InstancesInSphere(position, distance)) m_cropProgress[i] = 0;
    }

private:
    void OnObjectEnabled() override {
        m_Ticks = CallRepeating(1, 1, [this] { Tick(); });
    }
    void OnObjectDisabled() override { m_Ticks.Cancel(); }
    void SetupField() override { m_cropProgress.assign(m_detailIds.size(), 0); }

    void OnPhysicsStep(float) override {
        constexpr float Ahead = 5, Radius = 4; // metres
        if (const auto camera = engine::Camera::Main(); camera && IsCreated())
            CutCropProgressInSphere(camera->Sceneling()->Position() + camera->Sceneling()->Forward() * Ahead, Radius);
    }

    void Tick() {
        namespace Details = DetailsRenderingSystem::DetailsInstancedRendererExtensions;
        constexpr float Heights[] = {0.25f, 0.5f, 0.75f, 1}, Offsets[] = {1, 0.6f, 0.3f, 0}; // by stage
        if (!IsCreated()) return;
        for (size_t i = 0; i < m_cropProgress.size(); ++i) {
            const float last = m_cropProgress[i];
            m_cropProgress[i] = std::min(last + engine::Random::Range(0.025f, 0.075f), 1.0f);
            const int stage = GetArrayIdByProgress(m_cropProgress[i]);
            if (stage == GetArrayIdByProgress(last) && last != 0) continue;
            Details::TrySetInstanceData(m_renderer, {stage, useOffset ? Offsets[stage] : 0}, m_detailIds[i]);
            if (useHeight) Details::TrySetInstanceHeightData(m_renderer, Heights[stage], m_detailIds[i]);
        }
    }

    bool useOffset = true, useHeight = false;
    std::vector<float> m_cropProgress; ///< 0..1
    engine::CallHandle m_Ticks;
};

}

ENGINE_DESCRIBE(Zt::Farm::Experimental::FarmFieldExperimental) {
    ENGINE_FIELD(useOffset);
    ENGINE_FIELD(useHeight);
}
