#pragma once
#include "foundation/app/gameplay/GameplayDirectorBase.h"

namespace App {

/// How far the first-run tutorial is, for everything that waits for it.
struct TutorialChecks {
    using Director = engine::Ref<GameplayDirectorBase>;

    /// Whether it runs right now: only in its own scene and in the menu.
    static bool IsTutorial(const Director& director);
    static bool IsFinishedQuest(const Director& director, const std::string& questID);
    static bool IsFinishedTutorial(const Director& director);
    static bool IsTutorialQuest(const Director& director, const std::string& questID);
    /// Whether the city may be full of life: outside the tutorial, or once its first quest is finished.
    static bool CanSpawn(const Director& director);
};

}
