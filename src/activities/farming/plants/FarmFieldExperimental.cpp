/*
 * Runs a trial in which crops grow and are mown, on top of the instance records of
 * CropDetailsBase. SetupField gives each instance a progress of 0 once the base has its records. A
 * repeating tick then raises each progress by a random step and sends the look to the renderer
 * when Evaluate asks for it. Each physics step sets the progress back to 0 in a sphere ahead of
 * the main camera, which the next tick makes visible.
 */
#include "activities/farming/plants/FieldDetailsController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/math/Vector.h"
#include "engine/render/Camera.h"
#include "engine/scene/Runlet.h"
#include "world/rendering/details/DetailsInstancedRendererExtensions.h"

namespace Zt::Farm::Experimental {

/// The four growth stages of a kind of crop.
struct Crop {
    ENGINE_RECORD(Crop)
    int GetArrayIdByProgress(float progress) const { return stage[App::GrowthQuarter(progress)]; }
    /// Gives the look at `progress`, and returns whether the instance must be redrawn.
    bool Evaluate(float lastProgress, float progress, int& arrayId, float& stageHeight, float& offset) const {
        arrayId = GetArrayIdByProgress(progress);
        // Both lists are read by array id, so an id outside 0..3 makes at() throw.
        stageHeight = height.at(size_t(arrayId));
        offset = offsetY.at(size_t(arrayId));
        // The test for 0 matters after mowing: an instance mown at stage 3 goes from 0 to about
        // 0.05, which is one and the same quarter, and would otherwise keep its old look.
        return GetArrayIdByProgress(lastProgress) != arrayId || lastProgress == 0;
    }

    std::array<int, 4> stage{0, 1, 2, 3};                                          ///< detail array id of each quarter
    std::array<float, 4> height{0.25f, 0.5f, 0.75f, 1}, offsetY{1, 0.6f, 0.3f, 0}; ///< by array id
};

/// A trial of crop details: each instance grows by itself through four stages, and the camera mows them.
class FarmFieldExperimental final : public App::CropDetailsBase {
    ENGINE_TYPE(FarmFieldExperimental)
public:
    void CutCropProgressInSphere(engine::Vector3 position, float distance) {
        for (const size_t i : InstancesInSphere(position, distance)) m_cropProgress[i] = 0;
    }

private:
    void OnObjectEnabled() override {
        // The call captures this, so its handle is kept and cancelled when the object is disabled.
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
        if (!IsCreated()) return;
        for (size_t i = 0; i < m_cropProgress.size(); ++i) {
            const float last = m_cropProgress[i];
            // Growing from 0 to 1 takes roughly 14 to 40 ticks, as 1 / 0.075 is 13.3 and 1 / 0.025
            // is 40.
            m_cropProgress[i] = std::min(last + engine::Random::Range(0.025f, 0.075f), 1.0f);
            int stage = 0;
            float stageHeight = 0, offset = 0;
            // A full-grown instance compares 1 with 1 and is left alone until it is mown.
            if (!cropTypes[m_cropType[i].type].Evaluate(last, m_cropProgress[i], stage, stageHeight, offset)) continue;
            Details::TrySetInstanceData(m_renderer, {stage, useOffset ? offset : 0}, m_detailIds[i]);
            if (useHeight) Details::TrySetInstanceHeightData(m_renderer, stageHeight, m_detailIds[i]);
        }
    }

    bool useOffset = true, useHeight = false;
    engine::List<Crop> cropTypes{Crop{}};
    std::vector<float> m_cropProgress; ///< 0..1
    engine::CallHandle m_Ticks;
};

}

ENGINE_DESCRIBE(Zt::Farm::Experimental::Crop) {
    ENGINE_FIELD(stage);
    ENGINE_FIELD(height);
    ENGINE_FIELD(offsetY);
}
ENGINE_DESCRIBE(Zt::Farm::Experimental::FarmFieldExperimental) {
    ENGINE_FIELD(cropTypes);
    ENGINE_FIELD(useOffset);
    ENGINE_FIELD(useHeight);
}
