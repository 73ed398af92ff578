/*
 * Holds the strike on a boss as a function with an empty body: a call changes nothing and returns.
 */
#include "world/abilities/BossStrike.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/abilities/Ability.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"

namespace App {

void StrikeBoss(const Ability&, engine::Vector3, float, float) {}

}
