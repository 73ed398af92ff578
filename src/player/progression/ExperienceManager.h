#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/core/Payload.h"

namespace App {

class GameplayDirector;
class PlayerSaveEntity;

class ExperienceManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    /// Raised by the player's bonus; a new level brings skill points.
    static void AddExperience(const engine::Ref<GameplayDirector>&, const engine::Payload&, int) { engine::NotBuiltYet(); }
    /// A number that ran over is as much as there can be.
    static void CheckExperience(PlayerSaveEntity& playerSaveEntity);
    /// Each level takes a thousand points more than the one before. -1 below zero.
    static int GetLevelFromExperience(int gainedExperience) {
        int level = -1;
        for (int64_t needed = 0; needed <= gainedExperience; needed += 1000 * (++level + 1));
        return level;
    }
};

}
