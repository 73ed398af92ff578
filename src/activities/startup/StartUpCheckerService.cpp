/*
 * Builds the start-up checkers, keeps those that are allowed to run, and calls them frame by frame
 * until each is done. Whether a checker applies is settled once, in OnInitialize; Execute then
 * only waits for its delay.
 */
#include "activities/startup/StartUpCheckerService.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::StartUpCheckerService) { ENGINE_FIELD(serviceData); }

namespace App {

void StartUpCheckerService::OnInitialize() {
    Checkers.Clear();
    isExecuted = false;
    for (const std::shared_ptr<StartUpCheckerBase>& checker :
         {std::shared_ptr<StartUpCheckerBase>(new LootRewardStartUpChecker),
          std::shared_ptr<StartUpCheckerBase>(new BoosterActivateStartUpChecker),
          std::shared_ptr<StartUpCheckerBase>(new FreeSkillPointStartUpChecker)}) {
        // Initialize has to come first, because IsAllowedExecution reads the director and the
        // saved data that it sets.
        checker->Initialize(m_GameplayDirector, &serviceData);
        if (checker->IsAllowedExecution()) Checkers.Add(checker);
    }
}

void StartUpCheckerService::Execute(float time) {
    // True until an unfinished checker clears it in the loop below, so an empty list ends the work
    // at once.
    isExecuted = true;
    for (const auto& checker : Checkers) {
        if (checker->IsExecuted) continue;
        if (checker->StartDelay() <= engine::Time::SinceSceneLoaded() &&
            !engine::Guarded(this, "Execute", [&] { checker->Execute(time); }))
            checker->IsExecuted = true; // a failure loses only its own notice
        isExecuted &= checker->IsExecuted;
    }
}

}
