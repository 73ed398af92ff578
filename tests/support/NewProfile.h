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

/// A sound test passes with any seed; SEED=3 tries another.
inline void SeedChance() {
    const char* seed = std::getenv("SEED");
    engine::Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 7);
}

/// Nothing is drawn, and a run repeats exactly.
inline void PrepareRun() {
    engine::Loop::SetDrawing(false);
    engine::Assets::SetWaiting(true);
    engine::Jobs::SetSynchronous(true);
    [[maybe_unused]] static const bool hasStarted = (engine::Loop::RunStartUp(), true);
    SeedChance();
}

/// The same for tests: on a mid-range device, whatever this machine is, and with empty saves unless he has played.
inline void PrepareTest(bool hasPlayed = false) {
    engine::KeepImmutableAssets();
    if (!hasPlayed) EraseProfile();
    engine::Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:memoryRam", 4500);
    PrepareRun();
}

/// Before `StartScene`.
inline void PrepareNewProfile(int width = 640, int height = 360) {
    OpenWindow(width, height);
    PrepareTest();
}

/// Run a scene with what is stored. From here on chance doesn't depend on how often its content drew while it loaded.
[[nodiscard]] inline bool StartScene(const std::string& id) {
    const bool hasStarted = App::StartInScene(id);
    SeedChance();
    return hasStarted;
}
/// Without the menu, and so without music.
[[nodiscard]] inline bool StartSceneAtOnce(const std::string& id) {
    const bool hasStarted = App::StartPastMenu(id);
    SeedChance();
    return hasStarted;
}

}
