#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class EasyButton;
class IInputAction;
class InputActions;

/// Tutorials and restricted games switch named actions off here. Their buttons on the screen keep their place and
/// cannot be seen.
class InputLockerManager final : public GameplayManager {
    ENGINE_TYPE(InputLockerManager)
public:
    static inline bool BLOCK_ALL_INPUTS = false; ///< nothing can be pressed or moved at all

    /// Raises an error at a name that no action has; those before it stay locked.
    void LockActions(const engine::List<std::string>& actionNames);
    void UnlockActions(const engine::List<std::string>& actionNames);
    void UnlockAllActions();
    bool IsActionLocked(const IInputAction* action) const;

    void RegisterEasyButton(const engine::Ref<EasyButton>& button);
    void UnregisterEasyButton(const engine::Ref<EasyButton>& button) { m_easyButtons.Remove(button); }
    void RefreshEasyButtons();

private:
    void OnInitialize() override;

    engine::Ref<InputActions> m_input;
    engine::List<engine::Ref<IInputAction>> m_lockedActions;
    engine::List<engine::Ref<EasyButton>> m_easyButtons;
};

}
