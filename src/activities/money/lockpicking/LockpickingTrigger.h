#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/interaction/ActivityContexts.h"

namespace App {

enum class LockDifficulty : int32_t;
enum class LockAppereance : int32_t { Rusted = 2 };

/// A lock in the city that pays when it is cracked.
class LockpickingTrigger final : public ActionInteractiveZoneBase {
    ENGINE_TYPE(LockpickingTrigger)
public:
    LockAppereance lockAppereance = LockAppereance::Rusted;
    LockDifficulty lockDifficulty{};
    int lockId = -1; ///< unique; its key in the save
    bool isCracked = false;
    int moneyForLockpicking = 100;

private:
    void OnExecuteAction() override;
    void OnObjectEnabled() override {
        if (isCracked) SetActive(false);
    }
    App::LockableType GetLockableType() const override { return App::LockableType::Lockpicking; }
};

/// Keeps the scene's locks and the save in step.
class LocksReferencer final : public GameplayManager {
    ENGINE_TYPE(LocksReferencer)
public:
    void LoadLocks();
    void SaveLocks(bool resetAll);

private:
    void OnRun() override { LoadLocks(); }
    engine::List<engine::Ref<LockpickingTrigger>> lockpickTriggers;
};

}
