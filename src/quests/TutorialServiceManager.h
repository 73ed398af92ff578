#pragma once
#include "app/gameplay/GameplayDirectorBase.h"

namespace App {

/// The first-run tutorial.
class TutorialServiceManager {
public:
    /// Whether it runs right now: only in its own scene and in the menu.
    /// Notes that it is done, once it is.
    static void CheckTutorialState(const engine::Ref<GameplayDirectorBase>& director);
    static bool IsTutorial(const engine::Ref<GameplayDirectorBase>& director);
    /// Whether the city may be full of life: outside the tutorial, or once its first quest is finished.
    static bool CanSpawn(const engine::Ref<GameplayDirectorBase>& director);
};

}
