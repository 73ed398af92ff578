/*
 * Declares the tests and locks of the limited game mode, all static and without state: what they
 * need comes from the director, the settings or the service locator. The two templates collect
 * lockable objects, one from the gameplay scene and one from the user interface, and both pass
 * their finds through AddLockables, which filters by kind.
 */
#pragma once
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/records/LimitedGameMode.h"
#include "world/interaction/ILockable.h"

namespace App {

class InputLockerManager;
class SettingsItem;

/// What the player may do while the first-run tutorial runs; afterwards every test allows.
class LimitedGameModeHelper {
public:
    using Director = engine::Ref<GameplayDirectorBase>;
    using Lockables = engine::List<engine::Ref<ILockable>>;

    // The tests that take a director rest on this one, so a further limited mode would have to be
    // recognized here.
    static bool IsLimitedGameMode(const Director& director);
    static LimitedGameMode GetLimitedGameMode(const Director& director) {
        return IsLimitedGameMode(director) ? LimitedGameMode::Tutorial : LimitedGameMode::NoLimit;
    }

    static bool IsAllowedItemID(const Director& director, const engine::Ref<SettingsItem>& settingsItem);
    // Applies the lists whether or not the tutorial runs. Use the overload with the director to
    // have that checked first.
    static bool IsAllowed(const LimitedGameModeSettings& settings, const engine::Ref<SettingsItem>& settingsItem);
    static bool IsAllowedATMAction(const Director& director, ATMAction action);
    static bool IsAllowed(const LimitedGameModeSettings& settings, ATMAction action);

    /// Without names: all actions of the scene; unlocking then frees every locked one.
    static void LockOrUnlockInputs(const engine::Ref<InputLockerManager>& inputLocker, bool isLock,
                                   const engine::List<std::string>* names = nullptr);
    /// Without a list: all actions.
    static void LockOrUnlockPlayerAction(const Director& director, bool isLock,
                                         const engine::List<LockablePlayerAction>* actions = nullptr);
    // A lock of true forbids spawning; false permits it again and brings the trains back.
    static void LockOrUnlockDespawner(const Director& director, bool isLock);

    /// Appends to `items`, grouped by kind.
    static void LoadObjects(const Director& director, const engine::List<LockableType>& types, Lockables& items);
    // T is the type to search for and need not be lockable itself, as objects that are not
    // ILockable are dropped afterwards.
    template <class T>
    static void LoadGameplayObjects(const Director& director, const engine::List<LockableType>& types,
                                    Lockables& items) {
        engine::List<engine::Ref<T>> found;
        director->GetGameplayObjects(found);
        AddLockables(found, types, items);
    }
    // Adds nothing when the scene has no MvcApp.
    template <class T>
    static void LoadGUIObjects(const Director& director, const engine::List<LockableType>& types, Lockables& items) {
        engine::List<engine::Ref<T>> found;
        if (const auto app = director->Scene()->GetSceneObject<MvcApp>()) app->GetGUIBehaviours(found);
        AddLockables(found, types, items);
    }

    static void UnlockLockableObjects(const Director& director);
    /// Lifts every restriction: the tutorial is over.
    static void UnlockAll(const Director& director);

private:
    // Appends in the order found and does not look for duplicates: loading the same kind twice
    // into one list gives each object twice. An empty `types` matches nothing.
    static void AddLockables(const auto& objects, const engine::List<LockableType>& types, Lockables& items) {
        for (const auto& object : objects)
            if (const auto lockable = object.template As<ILockable>();
                lockable && types.Contains(lockable->LockableType()))
                items.Add(lockable);
    }
};

}
