#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class Field;
class PixelCounter;

/// Turns a plot's painted masks and cut plants into percentages. Ploughing is green and sowing blue in the plough mask,
/// watering red in the wetness mask.
class FieldPixelCounterManager final : public engine::Component {
    ENGINE_TYPE(FieldPixelCounterManager)
public:
    // 100 when enough is done; not clamped.
    float PloughProgress() const;
    float PlantingProgress() const;
    float WetnessProgress() const;
    float GrassCutProgress() const;
    float HarvestProgress() const { return GrassCutProgress(); }
    void Recalculate();

    /// Raised at every check while their progress is at least 100.
    engine::Event<> OnPloughedDone, OnPlantingDone, OnWetnessDone, OnGrassCutDone, OnHarvestDone;

private:
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void CheckActivation();

    float Threshold = 0.5f;      ///< 0..1, of a channel
    float CheckFrequency = 0.5f; ///< seconds
    float PloughAcceptablePercent = 90, PlantingAcceptablePercent = 90, WetnessAcceptablePercent = 90;
    engine::Ref<Field> field;
    engine::Ref<PixelCounter> ploughCounter, wetnessCounter;
    DurationTimer checkTimer;
};

}
