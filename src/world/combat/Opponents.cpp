#include "world/combat/Opponents.h"
#include "foundation/app/Tags.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"

namespace App {

using engine::Ref;

static bool IsQuestOpponent(const Ref<engine::Sceneling>& one) {
    const auto person = one ? one->FindComponent<EnemyAgent>() : nullptr;
    return person && person->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsQuestTarget);
}

static bool IsOpponentOf(const Ref<engine::Sceneling>& one, const Ref<PlayerAgent>& hero) {
    if (one->Tag() == Tags::Boss) return true;
    if (const auto animal = one->FindComponent<AnimalAIController>())
        return animal->TargetManager()->GetTarget() == hero->Sceneling();
    const auto person = one->FindComponent<EnemyAgent>();
    if (!person) return false;
    const bool isFleeing = person->Temperament() == AITemperament::Fearful && person->IsScared();
    const bool isAgainstHim =
        person->TargetsManager()->HasTarget(hero) || person->GetTarget() == Ref<IAttackableObject>(hero);
    return (isAgainstHim && !isFleeing) || IsQuestOpponent(one);
}

Ref<engine::Sceneling> NearestOpponent(const Ref<PlayerAgent>& hero, float distance) {
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy, Tags::Boss, Tags::Animal}, hero->Position())) {
        if (Distance(one->Position(), hero->Position()) > distance) break;
        if (const auto health = HealthOf(one); health && !health->Dead() && IsOpponentOf(one, hero)) return one;
    }
    return {};
}

}
