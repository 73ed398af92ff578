#include "world/abilities/BossStrike.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/abilities/Ability.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"

namespace App {

void StrikeBoss(const Ability& power, engine::Vector3 centre, float radius, float shareOfHealth) {
    const auto hero = power.PlayerOwner();
    const auto manager = hero ? hero->GameplayDirector()->GetManager<BossManager>() : nullptr;
    const auto boss = manager ? manager->boss : nullptr;
    if (!boss || !boss->IsAlive()) return;
    constexpr float Arms = 1.5f; // metres beyond its body
    const float reach = radius + boss->NavMeshAgent()->Radius() + Arms;
    if ((boss->Position() - centre).Flat().Length() > reach) return;
    boss->Health()->ApplyDamage(boss->Health()->MaxHealth() * shareOfHealth, DamageTypes::Ability, hero->Sceneling(),
                                {}, 0);
}

}
