#include "world/combat/Opponents.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/SaveEntities.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/AimingController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerController.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Ref, engine::Vector3;

static bool IsQuestOpponent(const Ref<engine::Sceneling>& one) {
    const auto person = one ? one->FindComponent<EnemyAgent>() : nullptr;
    return person && person->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsQuestTarget);
}

bool IsOpponentOf(const Ref<engine::Sceneling>& one, const Ref<PlayerAgent>& hero) {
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

static bool IsMouseInUse() {
    const auto devices = ServiceLocator::Get<InputHelperManager>(false);
    return devices && devices->CurrentControllerType() == ControllerType::KeyboardMouse;
}

Ref<engine::Sceneling> AttackerToShoot(const Ref<PlayerAgent>& hero) {
    constexpr float Reach = 2.8f;
    constexpr float Near = 5; // metres: farther ones are often under the crosshair by chance
    const auto saves = hero->GameplayDirector()->Saves();
    const bool isScoped = hero->AimingController() && hero->AimingController()->IsAiming(), isMouse = IsMouseInUse();
    if (!saves || saves->settingsSave.aimAssistLevel == 0 || isScoped ||
        (isMouse && hero->PlayerController()->IsAimingShooting()))
        return {};
    const engine::RayHit hit = hero->GameplayDirector()->VirtualTarget()->UnderCrosshair();
    const Struck aimedAt = Identify(hit.collider);
    const float away = aimedAt ? Distance(hit.point, hero->Position()) : 0;
    if (isMouse ? aimedAt && (aimedAt.vehicle || IsOpponentOf(aimedAt.object, hero))
                : away > Reach && away < Near && IsOpponentOf(aimedAt.object, hero))
        return {};
    Ref<engine::Sceneling> found;
    float least = Reach;
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy}, hero->Position())) {
        const float distance = Distance(one->Position(), hero->Position());
        if (distance > Reach) break;
        const auto person = one->FindComponent<EnemyAgent>();
        if (!person || !person->IsAlive() || person->GetVehicle() || person->IsProtectedByQuest() ||
            person->RagdollHelper()->Ragdolled() || !IsOpponentOf(one, hero))
            continue;
        if (one == aimedAt.object) return one;
        if (distance >= least) continue;
        least = distance;
        found = one;
    }
    return found;
}

bool IsOpponentNear(const Ref<PlayerAgent>& hero, float distance) { return bool(NearestOpponent(hero, distance)); }

}
