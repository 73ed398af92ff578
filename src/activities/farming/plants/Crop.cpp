/*
 * Picks the detail array id and the height for a crop's progress, and tells from the previous
 * progress whether the instance has to be redrawn.
 */
#include "activities/farming/plants/Crop.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Crop) {
    ENGINE_FIELD(stage0);
    ENGINE_FIELD(stage1);
    ENGINE_FIELD(stage2);
    ENGINE_FIELD(stage3);
    ENGINE_FIELD(height);
    ENGINE_FIELD(linearHeight);
}

namespace App {

int Crop::GetArrayIdByProgress(float progress) const {
    // A bound belongs to the lower quarter: 0.25 gives stage0 and 0.26 gives stage1.
    return std::array{stage0, stage1, stage2, stage3}[GrowthQuarter(progress)];
}

bool Crop::Evaluate(float lastProgress, float progress, int& arrayId, float& stageHeight, bool forceRefresh) const {
    arrayId = GetArrayIdByProgress(progress);
    // Without linearHeight the height is looked up by array id, not by quarter, so the stage ids
    // must lie in 0..3 or at() throws.
    stageHeight = linearHeight ? std::lerp(height.front(), height.back(), std::clamp(progress, 0.0f, 1.0f))
                               : height.at(size_t(arrayId));
    if (forceRefresh) return true;
    if (linearHeight) return lastProgress != progress;
    // Leaving 0 asks for a redraw even within the first quarter, as from 0 to 0.1.
    return GetArrayIdByProgress(lastProgress) != arrayId || lastProgress == 0;
}

}
