// Steps that lock or unlock parts of the game. What they change stays changed until another one undoes it.
#include "activities/quests/GameplayObjective.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/population/teleports/Teleports.h"

namespace App {

using engine::List, engine::Ref;

/// Does its work at activation and finishes in its first tick.
class LockerGameplayObjective : public GameplayObjective {
    ENGINE_TYPE(LockerGameplayObjective)
public:
    // `Lock` and `Unlock` pass the direction themselves, so `m_IsLock` counts only at activation.
    // Neither finishes the objective nor checks that it is active.
    void Lock() { Execute(true); }
    void Unlock() { Execute(false); }

protected:
    // Reached from activation as well as from `Lock` and `Unlock`, so an implementation must not
    // rely on `OnActivated` having run first.
    virtual void Execute(bool isLock) = 0;
    void OnActivated() override { Execute(m_IsLock); }
    // Final, so a derived step cannot stay open by overriding the tick; it can only finish
    // earlier, as the teleport step does.
    void OnUpdate(float) final { Finish(); }

    bool m_IsLock = false;
};

class ObjectiveInputLocker final : public LockerGameplayObjective {
    ENGINE_TYPE(ObjectiveInputLocker)
private:
    void Execute(bool isLock) override {
        // A null list stands for everything. An empty `m_InputActions` with the flag off is still
        // passed as a list, so the two cases stay distinct.
        LimitedGameModeHelper::LockOrUnlockInputs(gameplayDirector->InputLockerManager(), isLock,
                                                  m_IsForAllInputActions ? nullptr : &m_InputActions);
    }

    bool m_IsForAllInputActions = true;
    List<std::string> m_InputActions;
};

class ObjectivePlayerActionLocker final : public LockerGameplayObjective {
    ENGINE_TYPE(ObjectivePlayerActionLocker)
private:
    void Execute(bool isLock) override {
        LimitedGameModeHelper::LockOrUnlockPlayerAction(gameplayDirector, isLock,
                                                        m_IsForAll ? nullptr : &m_LockablePlayerAction);
    }

    // Off by default, unlike the flag of the input step: a step left as it is names its actions
    // one by one.
    bool m_IsForAll = false;
    List<LockablePlayerAction> m_LockablePlayerAction;
};

/// Citizens, traffic and trains.
class ObjectiveSpawnerLocker final : public LockerGameplayObjective {
    ENGINE_TYPE(ObjectiveSpawnerLocker)
private:
    void Execute(bool isLock) override { LimitedGameModeHelper::LockOrUnlockDespawner(gameplayDirector, isLock); }
};

class ObjectiveTeleportLocker final : public LockerGameplayObjective {
    ENGINE_TYPE(ObjectiveTeleportLocker)
private:
    // Replaces the base activation to finish at once, without waiting for the first tick.
    void OnActivated() override {
        Execute(m_IsLock);
        Finish();
    }

    void Execute(bool isLock) override {
        Apply(m_SelectedTeleportsToMinigames, isLock);
        Apply(m_SelectedTeleportsToCities, isLock);
    }

    // The list is taken by value, because the "for all" case clears and refills it; the selection
    // in the field has to survive for the next run.
    template <class T>
    void Apply(List<Ref<T>> teleports, bool isLock) const {
        if (m_IsForAll) {
            teleports.Clear();
            engine::Scenes::FindAll(teleports);
        }
        // Locking takes a teleport out of registration and unlocking puts it back. Empty
        // references in the selection are skipped.
        for (const auto& teleport : teleports)
            if (teleport) isLock ? teleport->Unregister() : teleport->Register();
    }

    bool m_IsForAll = true;
    List<Ref<TeleportToMinigameInteractiveObject>> m_SelectedTeleportsToMinigames;
    List<Ref<TeleportToCityInteractiveObject>> m_SelectedTeleportsToCities;
};

/// Shops, cash machines, houses and the like. A rewind undoes its step.
class ObjectiveLockableObjectsLocker final : public LockerGameplayObjective {
    ENGINE_TYPE(ObjectiveLockableObjectsLocker)
private:
    static constexpr int LockMessage = 4205; ///< text

    void Execute(bool isLock) override {
        // Types are added to a local list, so the field keeps what was selected. The loop counts
        // through the enum's integers from `ClothesShop` to `DogShop`, both included: a new type
        // is covered only if its value lies between them. `AddUnique` keeps a selected type from
        // appearing twice.
        List<LockableType> types = m_LockableTypes;
        if (m_IsForAll)
            for (int type = int(LockableType::ClothesShop); type <= int(LockableType::DogShop); ++type)
                types.AddUnique(LockableType(type));
        // Starts with the selected objects that have an `ILockable`; `LoadObjects` then gets the
        // same list together with the types, and the loop below works on the result.
        LimitedGameModeHelper::Lockables lockables;
        for (const auto& object : m_SelectedLockableObjects)
            if (const auto lockable = object ? object->FindComponent<ILockable>() : nullptr) lockables.Add(lockable);
        LimitedGameModeHelper::LoadObjects(gameplayDirector, types, lockables);
        for (const auto& lockable : lockables) isLock ? lockable->Lock(m_LockType, LockMessage) : lockable->Unlock();
    }

    void OnActivated() override {
        // Set by activation alone. A direct `Lock` or `Unlock` leaves it as it was, so a rewind
        // does not undo those calls.
        m_HasRun = true;
        Execute(m_IsLock);
    }

    void OnDeactivated(ObjectiveDeactiveType type) override {
        // The undo is the opposite call: a step with `m_IsLock` true ran `Execute(true)` and now
        // runs `Execute(false)`. The type is tested first, so a normal finish keeps the flag and a
        // later rewind can still undo the step. The exchange lets that happen once per activation.
        if (type == ObjectiveDeactiveType::Failed && std::exchange(m_HasRun, false)) Execute(!m_IsLock);
    }

    // Forgets the run without undoing it.
    void OnReset() override { m_HasRun = false; }

    bool m_IsForAll = false;
    List<LockableType> m_LockableTypes;
    LockType m_LockType = LockType::Unregister;
    List<Ref<engine::Sceneling>> m_SelectedLockableObjects;
    bool m_HasRun = false; ///< in this run of the quest
};

}

ENGINE_DESCRIBE(App::LockerGameplayObjective) {
    ENGINE_FIELD(m_IsLock);
    type.Operation("Lock", &LockerGameplayObjective::Lock);
    type.Operation("Unlock", &LockerGameplayObjective::Unlock);
}
ENGINE_DESCRIBE(App::ObjectiveInputLocker) {
    ENGINE_FIELD(m_IsForAllInputActions);
    ENGINE_FIELD(m_InputActions);
}
ENGINE_DESCRIBE(App::ObjectivePlayerActionLocker) {
    ENGINE_FIELD(m_IsForAll);
    ENGINE_FIELD(m_LockablePlayerAction);
}
ENGINE_DESCRIBE(App::ObjectiveSpawnerLocker) {}
ENGINE_DESCRIBE(App::ObjectiveTeleportLocker) {
    ENGINE_FIELD(m_IsForAll);
    ENGINE_FIELD(m_SelectedTeleportsToMinigames);
    ENGINE_FIELD(m_SelectedTeleportsToCities);
}
ENGINE_DESCRIBE(App::ObjectiveLockableObjectsLocker) {
    ENGINE_FIELD(m_IsForAll);
    ENGINE_FIELD(m_LockableTypes);
    ENGINE_FIELD(m_LockType);
    ENGINE_FIELD(m_SelectedLockableObjects);
}
