/*
 * Declares the component that maps a sun angle to blend and exposure, with default stretches for
 * both curves; the stretches are tried in a fixed order and may leave gaps.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

class ColorGrading;
class MobilePostProcessing;
class RotateLight;

/// Grades the picture by the height of the sun. Angles are degrees of its way, 0 at dawn.
class DayNightGradon final : public engine::Component {
    ENGINE_TYPE(DayNightGradon)
public:
    float BlendAt(float angle) const;
    float ExposureAt(float angle) const;

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Ref<RotateLight> rotateLight;
    engine::Ref<MobilePostProcessing> mobilePostProcessing;
    engine::Ref<ColorGrading> gradon;

    float blendMin = 0, blendMid = 0.33f, blendMax = 1;
    // Leaves 10 to 190 uncovered: the day, where BlendAt falls back to blendMin.
    float dawnStart = 0, dawnEnd = 10, duskStart = 190, duskEnd = 220;
    float nightStart = 220, nightEnd = 330, nightFadeStart = 330, nightFadeEnd = 360;

    float expLow = 0.7f, expMid = 0.8f, expHigh = 0.9f;
    float expRiseStart = 10, expRiseEnd = 40, expPeakStart = 40, expPeakEnd = 90, expFlatStart = 90, expFlatEnd = 120;
    // Nothing covers 140 to 190, where ExposureAt falls back to expMid, the value the fall ends
    // on.
    float expFallStart = 120, expFallEnd = 140, expDuskStart = 190, expDuskEnd = 220;
    float expNightStart = 220, expNightEnd = 340, expDawnStart = 340, expDawnEnd = 360;
};

}
