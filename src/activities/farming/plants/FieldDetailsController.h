#pragma once
#include "activities/farming/plants/Crop.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/rendering/details/DetailRecords.h"

namespace Zt::DetailsRenderingSystem {
class DetailsInstancedRenderer;
}

namespace App {

class Field;

enum class FarmingArrayId : int32_t { Wheat, Grass };

/// Keeps one record for each instance of the details renderer on its object.
class CropDetailsBase : public engine::Component {
    ENGINE_TYPE(CropDetailsBase)
public:
    bool IsCreated() const { return m_IsCreated; }
    void PaintDetailsInSphere(engine::Vector3 position, float distance, int detailArrayId);
    void SetAllInstanceData();
    void SetAllInstanceHeightData();

protected:
    using DetailId = Zt::DetailsRenderingSystem::DetailId;

    /// Size the records to `m_detailIds`.
    virtual void SetupField() = 0;
    /// Indices into `m_detailIds`.
    engine::List<size_t> InstancesInSphere(engine::Vector3 position, float distance) const;

    engine::Ref<Zt::DetailsRenderingSystem::DetailsInstancedRenderer> m_renderer;
    engine::List<DetailId> m_detailIds;
    engine::List<CropType> m_cropType; ///< one for each of `m_detailIds`
    int arrayId = 0;
    float height = 1; ///< 0..1, of the whole plot

private:
    void OnObjectCreated() override;
    void OnRendererInitialized();
    void OnFullyGenerated();
    void Dispose();

    std::map<std::pair<int, int>, size_t> m_indirectIds; ///< by cell and instance
    bool m_IsCreated = false;
};

/// The height, cut flag and spoil of every tuft of a plot's grass or wheat.
class FieldDetailsController final : public CropDetailsBase {
    ENGINE_TYPE(FieldDetailsController)
public:
    void CutCropProgressInSphere(engine::Vector3 position, float distance);
    void ChangeGlobalDetailProperties(FarmingArrayId id, bool isCut, float newHeight);
    void SetGlobalCropHeight(float newHeight);
    /// Heights only fall.
    void SetGlobalCropHeightMin(float newHeight);
    /// 1 when 97 % are cut.
    float CutProgress() const;

    engine::Ref<App::Field> Field;

private:
    struct CropProgress {
        float progress = 0; ///< height as drawn; a cut one sinks to -0.1
        float spoil = 0, lastProgress = 0;
        bool isCutted = false;
    };

    void OnFrame(float) override;
    void SetupField() override;
    void Grow(bool forceRefresh);

    engine::List<Crop> cropTypes{Crop{}};
    engine::List<CropProgress> m_cropProgress;
    int m_cutted_count = 0;
    bool m_isGlobalCut = false;
    DurationTimer m_growTimer;
};

}
