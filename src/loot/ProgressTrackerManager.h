#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Daily rewards and challenges.
class ProgressTrackerManager final : public GameplayManager {
    ENGINE_TYPE(ProgressTrackerManager)
};

}
