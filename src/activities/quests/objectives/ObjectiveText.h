#pragma once
#include "activities/quests/GameplayObjective.h"

namespace App {

/// A step that only shows its dialogue.
class ObjectiveText final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveText)
public:
    /// The dialogue screen has closed.
    void TryFinish() {
        if (m_FinishAfterDialogClosed && IsActive()) Finish();
    }

private:
    void OnUpdate(float) override;

    bool m_FinishAfterDialogClosed = false; ///< otherwise as soon as the game runs at full speed
};

}
