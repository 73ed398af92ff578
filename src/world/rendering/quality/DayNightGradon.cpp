/*
 * Turns the sun's rotation angle into colour grading blend and exposure each frame, and derives
 * bloom from the blend. Both curves are lists of stretches that Along searches in order; angles
 * that no stretch holds get a fallback value. The targets are looked up once on creation, and
 * without a light or a grading nothing is written.
 */
#include "world/rendering/quality/DayNightGradon.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "world/projectiles/ImageEffectCam.h"
#include "world/rendering/RotateLight.h"

ENGINE_DESCRIBE(App::DayNightGradon) {
    ENGINE_FIELD(rotateLight);
    ENGINE_FIELD(blendMin);
    ENGINE_FIELD(blendMid);
    ENGINE_FIELD(blendMax);
    ENGINE_FIELD(dawnStart);
    ENGINE_FIELD(dawnEnd);
    ENGINE_FIELD(duskStart);
    ENGINE_FIELD(duskEnd);
    ENGINE_FIELD(nightStart);
    ENGINE_FIELD(nightEnd);
    ENGINE_FIELD(nightFadeStart);
    ENGINE_FIELD(nightFadeEnd);
    ENGINE_FIELD(expLow);
    ENGINE_FIELD(expMid);
    ENGINE_FIELD(expHigh);
    ENGINE_FIELD(expRiseStart);
    ENGINE_FIELD(expRiseEnd);
    ENGINE_FIELD(expPeakStart);
    ENGINE_FIELD(expPeakEnd);
    ENGINE_FIELD(expFlatStart);
    ENGINE_FIELD(expFlatEnd);
    ENGINE_FIELD(expFallStart);
    ENGINE_FIELD(expFallEnd);
    ENGINE_FIELD(expDuskStart);
    ENGINE_FIELD(expDuskEnd);
    ENGINE_FIELD(expNightStart);
    ENGINE_FIELD(expNightEnd);
    ENGINE_FIELD(expDawnStart);
    ENGINE_FIELD(expDawnEnd);
}

namespace App {
namespace {

struct Stretch {
    float start, end; ///< degrees, without the end
    float from, to;
};

/// In the first stretch that holds the angle.
float Along(std::initializer_list<Stretch> way, float angle, float elsewhere) {
    // The first match wins where stretches overlap. The end is excluded, so by default 220 belongs
    // to the night and not to dusk, and a stretch with equal start and end never matches, which
    // keeps the division from being by zero.
    for (const Stretch& s : way)
        if (s.start <= angle && angle < s.end) return engine::Lerp(s.from, s.to, (angle - s.start) / (s.end - s.start));
    return elsewhere;
}

}

float DayNightGradon::BlendAt(float angle) const {
    // With the defaults 205 is halfway through dusk and gives 0.5, while 100 lies in no stretch
    // and gives blendMin.
    return Along({{dawnStart, dawnEnd, blendMid, blendMin},
                  {duskStart, duskEnd, blendMin, blendMax},
                  {nightStart, nightEnd, blendMax, blendMax},
                  {nightFadeStart, nightFadeEnd, blendMax, blendMin}},
                 engine::Repeat(angle, 360), blendMin);
}

float DayNightGradon::ExposureAt(float angle) const {
    // With the defaults 25 is halfway up the rise and gives 0.75; 150 lies between the fall and
    // dusk and gives expMid.
    return Along({{0, 10, expLow, expLow},
                  {expRiseStart, expRiseEnd, expLow, expMid},
                  {expPeakStart, expPeakEnd, expMid, expHigh},
                  {expFlatStart, expFlatEnd, expHigh, expHigh},
                  {expFallStart, expFallEnd, expHigh, expMid},
                  {expDuskStart, expDuskEnd, expMid, expLow},
                  {expNightStart, expNightEnd, expLow, expLow},
                  {expDawnStart, expDawnEnd, expLow, expMid}},
                 engine::Repeat(angle, 360), expMid);
}

void DayNightGradon::OnObjectCreated() {
    const auto camera = engine::Scenes::Find<ImageEffectCam>(); // cut scenes have cameras with a grading of their own
    gradon = camera ? camera->FindComponent<ColorGrading>() : engine::Scenes::Find<ColorGrading>();
    if (camera) mobilePostProcessing = camera->mPp;
}

void DayNightGradon::OnFrame(float) {
    if (!rotateLight || !gradon) return;
    gradon->BlendAmount = BlendAt(rotateLight->rotationAngle);
    gradon->Exposure = ExposureAt(rotateLight->rotationAngle);
    // Blend 0 still leaves bloom at 0.15, and blend 1 stops at 0.8.
    if (mobilePostProcessing) mobilePostProcessing->BloomAmount = engine::Clamp(gradon->BlendAmount, 0.15f, 0.8f);
}

}
