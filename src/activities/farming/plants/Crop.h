#pragma once
#include "engine/core/Type.h"

namespace App {

/// Which quarter of its growth a progress of 0..1 lies in: 0..3, each with its upper bound.
inline size_t GrowthQuarter(float progress) { return size_t(std::clamp(int(std::ceil(progress * 4)) - 1, 0, 3)); }

/// The growth stages of a kind of crop.
struct Crop {
    ENGINE_RECORD(Crop)
    int GetArrayIdByProgress(float progress) const;
    /// Gives the look at `progress`, and returns whether the instance must be redrawn.
    bool Evaluate(float lastProgress, float progress, int& arrayId, float& stageHeight, bool forceRefresh) const;

    int stage0 = 0, stage1 = 1, stage2 = 2, stage3 = 3; ///< detail array id of each quarter, 0..3
    std::array<float, 4> height{0.25f, 0.5f, 0.75f, 1}; ///< by array id
    bool linearHeight = false;                          ///< grows smoothly from the first height to the last
};

/// Which of its controller's `cropTypes` an instance is.
struct CropType {
    int type = 0;
};

}
