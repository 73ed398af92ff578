/*
 * Drives the scene's color grading from the angle of the rotating light. OnObjectCreated finds the
 * grading and, if present, the camera's mobile post-processing; OnFrame then turns the angle into
 * a blend amount and an exposure through tables of stretches. The described fields give the
 * borders and values of these stretches.
 */
#include "util/quality/DayNightGradon.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "projectiles/ImageEffectCam.h"
#include "rendering/RotateLight.h"

ENGINE_DESCRIBE(App::DayNightGradon) {
    type.Field("rotateLight", &DayNightGradon::rotateLight);
    type.Field("blendMin", &DayNightGradon::blendMin);
    type.Field("blendMid", &DayNightGradon::blendMid);
    type.Field("blendMax", &DayNightGradon::blendMax);
    // From here on, angles come in start and end pairs in degrees. A pair whose end isn't above
    // its start never matches, so a stretch across 360 can't be given as one pair.
    type.Field("dawnStart", &DayNightGradon::dawnStart);
    type.Field("dawnEnd", &DayNightGradon::dawnEnd);
    type.Field("duskStart", &DayNightGradon::duskStart);
    type.Field("duskEnd", &DayNightGradon::duskEnd);
    type.Field("nightStart", &DayNightGradon::nightStart);
    type.Field("nightEnd", &DayNightGradon::nightEnd);
    type.Field("nightFadeStart", &DayNightGradon::nightFadeStart);
    type.Field("nightFadeEnd", &DayNightGradon::nightFadeEnd);
    type.Field("expLow", &DayNightGradon::expLow);
    type.Field("expMid", &DayNightGradon::expMid);
    type.Field("expHigh", &DayNightGradon::expHigh);
    type.Field("expRiseStart", &DayNightGradon::expRiseStart);
    type.Field("expRiseEnd", &DayNightGradon::expRiseEnd);
    type.Field("expPeakStart", &DayNightGradon::expPeakStart);
    type.Field("expPeakEnd", &DayNightGradon::expPeakEnd);
    type.Field("expFlatStart", &DayNightGradon::expFlatStart);
    type.Field("expFlatEnd", &DayNightGradon::expFlatEnd);
    type.Field("expFallStart", &DayNightGradon::expFallStart);
    type.Field("expFallEnd", &DayNightGradon::expFallEnd);
    type.Field("expDuskStart", &DayNightGradon::expDuskStart);
    type.Field("expDuskEnd", &DayNightGradon::expDuskEnd);
    type.Field("expNightStart", &DayNightGradon::expNightStart);
    type.Field("expNightEnd", &DayNightGradon::expNightEnd);
    type.Field("expDawnStart", &DayNightGradon::expDawnStart);
    type.Field("expDawnEnd", &DayNightGradon::expDawnEnd);
}

namespace App {
namespace {

struct Stretch {
    float start, end;        ///< degrees, without the end
    // The values at the start and toward the end; equal ones hold the value constant.
    float from, to;
};

/// In the first stretch that holds the angle.
float Along(std::initializer_list<Stretch> way, float angle, float elsewhere) {
    // The test lets in only stretches with end above start, so the division is never by zero. From
    // 20 to 40 degrees, an angle of 25 lies (25 - 20) / 20 = 0.25 of the way. Where stretches
    // overlap, the earlier one wins.
    for (const Stretch& s : way)
        if (s.start <= angle && angle < s.end) return engine::Lerp(s.from, s.to, (angle - s.start) / (s.end - s.start));
    // Reached in the gaps between stretches, where the value jumps to this one unless the
    // neighbouring stretches end on it.
    return elsewhere;
}

}

// The angle is first wrapped into one turn, so 370 is looked up as 10 and -10 as 350. Gaps get
// blendMin.
float DayNightGradon::BlendAt(float angle) const {
    return Along({{dawnStart, dawnEnd, blendMid, blendMin}, {duskStart, duskEnd, blendMin, blendMax}, {nightStart, nightEnd, blendMax, blendMax},
                  {nightFadeStart, nightFadeEnd, blendMax, blendMin}}, engine::Repeat(angle, 360), blendMin);
}

// Works like BlendAt, with gaps at expMid. The first stretch, 0 to 10 degrees, is fixed here and
// takes precedence over the described ones.
float DayNightGradon::ExposureAt(float angle) const {
    return Along({{0, 10, expLow, expLow}, {expRiseStart, expRiseEnd, expLow, expMid}, {expPeakStart, expPeakEnd, expMid, expHigh},
                  {expFlatStart, expFlatEnd, expHigh, expHigh}, {expFallStart, expFallEnd, expHigh, expMid}, {expDuskStart, expDuskEnd, expMid, expLow},
                  {expNightStart, expNightEnd, expLow, expLow}, {expDawnStart, expDawnEnd, expLow, expMid}}, engine::Repeat(angle, 360), expMid);
}

// Looks once, so grading that appears later isn't picked up.
void DayNightGradon::OnObjectCreated() {
    gradon = engine::Scenes::Find<ColorGrading>();
    if (!gradon) return;
    if (const auto camera = gradon->FindComponent<ImageEffectCam>()) mobilePostProcessing = camera->mPp;
}

void DayNightGradon::OnFrame(float) {
    if (!rotateLight || !gradon) return;
    gradon->BlendAmount = BlendAt(rotateLight->rotationAngle);
    gradon->Exposure = ExposureAt(rotateLight->rotationAngle);
    // Bloom follows the blend within limits: a blend of 0.05 gives 0.15 and one of 0.9 gives 0.8,
    // while the grading keeps the unlimited value.
    if (mobilePostProcessing) mobilePostProcessing->BloomAmount = engine::Clamp(gradon->BlendAmount, 0.15f, 0.8f);
}

}
