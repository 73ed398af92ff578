/*
 * Runs the clock shared by the timed games: Start resets the result and time before OnStart, and
 * Update counts down until there is a result.
 */
#include "activities/money/minigames/Minigame.h"

#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"

ENGINE_DESCRIBE(App::MiniGameConfig) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(sceneType);
    ENGINE_FIELD(allowCompanions);
}
ENGINE_DESCRIBE(App::MiniGameService) { ENGINE_FIELD(miniGameConfig); }

namespace App {

// A frame counts for one second at most, so one of 30 seconds takes just 1 from the clock.
float SecondsPlayed() { return engine::Platform::IsPaused() ? 0 : std::min(engine::Time::UnscaledDelta(), 1.f); }

void Minigame::Start(const Config& config) {
    Result = MinigameResult::None;
    TimeLimit = MaxTimeLimit = config.TimeLimit;
    OnStart(config);
}

void Minigame::Update() {
    if (Result != MinigameResult::None) return;
    const float delta = SecondsPlayed();
    OnUpdate(delta);
    if ((TimeLimit -= delta) <= 0) Result = MinigameResult::Failed;
}

}
