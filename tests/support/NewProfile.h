#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/KeptAssets.h"
#include "engine/core/Jobs.h"
#include "engine/loop/Loop.h"
#include "engine/math/Random.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/Preferences.h"
#include "frontend/devtools/DirectStart.h"
#include "support/Steps.h"

/// How every run of the game begins here, before its first scene is loaded.
namespace support {

inline void EraseProfile() {
    for (engine::Preferences* store : {&engine::Preferences::Shared(), &engine::StandIn::Store()})
        store->DeletePrefix("");
}

/// Nothing is drawn, and a run repeats exactly.
inline void PrepareRun() {
    engine::Loop::SetDrawing(false);
    engine::Assets::SetWaiting(true);
    engine::Jobs::SetSynchronous(true);
    [[maybe_unused]] static const bool hasStarted = (engine::Loop::RunStartUp(), true);
    engine::Random::Seed(7);
}

/// The same for tests: on a mid-range device, whatever this machine is, and with empty saves unless he has played.
inline void PrepareTest(bool hasPlayed = false) {
    engine::KeepImmutableAssets();
    if (!hasPlayed) EraseProfile();
    engine::Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:memoryRam", 4500);
    PrepareRun();
}

/// Before `StartInScene`.
inline void PrepareNewProfile(int width = 640, int height = 360) {
    OpenWindow(width, height);
    PrepareTest();
}

}
