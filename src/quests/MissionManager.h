#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// The small jobs that people on the street give.
class MissionManager final : public GameplayManager {
    ENGINE_TYPE(MissionManager)
public:
    void FinishMission(int missionKey, bool isSuccessful);
};

}
