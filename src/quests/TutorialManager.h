#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class TutorialViewItemSettings;

/// Lies over the screen and explains one thing at a time.
class TutorialView final : public engine::Component {
    ENGINE_TYPE(TutorialView)
public:
    bool IsDialogActive() const;
    /// After the canvas was scaled anew.
    void RefreshSize();

    engine::Ref<TutorialViewItemSettings> currentSettings; ///< nothing while it explains nothing
};

class TutorialManager final : public GameplayManager {
    ENGINE_TYPE(TutorialManager)
public:
    /// The scene's; nothing when it has none.
    static engine::Ref<TutorialManager> Instance();
    /// Points the tutorial arrow at an element of a screen.
    void SetCustomTransformForArrow(const engine::Ref<engine::Sceneling>& target);
    bool IsDialogVisible() const { return tutorialView && tutorialView->IsDialogActive(); }

    engine::Ref<TutorialView> tutorialView;
};

}
