/*
 * Moves a fill level between 0 and 1 in one of two ways: it eases towards a target fraction, or it
 * runs down linearly from full by game time. Each frame advances only one of them, and a running
 * dump goes first, so easing has to wait until the dump has ended.
 */
#include "world/jobs/garbage/GarbageCapacity.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "world/jobs/garbage/GarbageSettings.h"

ENGINE_DESCRIBE(App::GarbageCapacity) {}

namespace App {

engine::Ref<GarbageCapacity> GarbageCapacity::Instance() {
    if (!instance) instance = engine::Sceneling::Create("~GarbageCapacity~")->AddComponent<GarbageCapacity>();
    return instance;
}

void GarbageCapacity::SetValue(int value, float, bool isUp) {
    up = isUp;
    // The cast avoids an integer division: 3 of 4 containers give 0.75, not 0.
    nextValue = float(value) / GarbageSettings::NumberOfDumpsters;
    canDoAction = true;
    startFillTime = engine::Time::Now();
}

void GarbageCapacity::Dump(float delay) {
    dumpingDelay = delay;
    inDump = true;
    startFillTime = engine::Time::Now();
}

void GarbageCapacity::StopDump() {
    inDump = false;
    dumpingDelay = 0;
    startFillTime = 0;
}

void GarbageCapacity::ResetSlider() {
    Progress = nextValue = 0;
    up = canDoAction = false;
    StopDump();
}

void GarbageCapacity::OnFrame(float deltaTime) {
    if (inDump) {
        // With a delay of 3 s, 1.5 s after the start gives 0.5. A delay of 0 empties the bar at
        // once instead of dividing by zero.
        Progress = dumpingDelay > 0 ? std::max(1 - float(engine::Time::Now() - startFillTime) / dumpingDelay, 0.0f) : 0;
        if (Progress == 0) StopDump();
    } else if (canDoAction) {
        constexpr float Near = 0.002f; // the easing never quite arrives, and a full truck would show 99 %
        // The direction picks the comparison. Rising to 0.75, easing goes on below 0.748 and then
        // snaps to 0.75; a level already past the target snaps at once.
        canDoAction = up ? Progress < nextValue - Near : Progress > nextValue + Near;
        Progress = canDoAction ? engine::Lerp(Progress, nextValue, GarbageSettings::CapacityProgressSpeed * deltaTime)
                               : nextValue;
    }
}

}
