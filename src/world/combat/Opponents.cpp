#include "world/combat/Opponents.h"
#include "engine/render/Camera.h"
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
#include "world/combat/melee/AdvancedFightController.h"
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
    constexpr float Reach = 2.8f, Striking = 1; // metres
    constexpr float Near = 5;                   // metres: farther ones are often under the crosshair by chance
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
        const auto fists = person->AdvancedFightController();
        const float seeming = distance - (fists && fists->IsStriking() ? Striking : 0);
        if (seeming >= least) continue;
        least = seeming;
        found = one;
    }
    return found;
}

bool IsOpponentNear(const Ref<PlayerAgent>& hero, float distance) { return bool(NearestOpponent(hero, distance)); }

void BlowTargets::Update(const Ref<PlayerAgent>& hero, bool isAttackHeld, bool isAttackPressed) {
    constexpr float Interval = 0.25f, Calm = 0.7f; // seconds
    constexpr float Near = 8;                      // metres
    m_Hero = hero;
    m_IsPressed = isAttackPressed;
    if (!m_UntilLook.InProgress()) {
        m_Opponent = NearestOpponent(hero, Near);
        m_Gangster = m_Opponent ? nullptr : GangsterAimedAt();
        m_UntilLook.Run(Interval);
    }
    if (m_Opponent || (isAttackHeld && m_Afterwards.InProgress())) m_Afterwards.Run(Calm);
}

bool BlowTargets::Permits(const Ref<engine::Sceneling>& one) const {
    constexpr float Aside = 45; // degrees
    const auto person = one->FindComponent<EnemyAgent>();
    if (person && person->IsProtectedByQuest()) return false;
    if (!m_Hero || IsOpponentOf(one, m_Hero)) return true; // empty while he holds no weapon
    const auto camera = m_Hero->GameplayDirector()->Camera();
    if (m_Opponent || !camera || MeansAnother(one)) return false;
    const Vector3 way = (PositionOf(one) - m_Hero->Position()).Flat(), view = camera->Sceneling()->Forward().Flat();
    const bool isSeen = Angle(view, way) < Aside;
    if (!m_Afterwards.InProgress()) return isSeen || Angle(m_Hero->Sceneling()->Forward(), way) < Aside;
    const Vector3 pushed = PushedWay();
    return m_IsPressed && isSeen && pushed != Vector3::Zero && Angle(pushed, way) < Aside;
}

bool BlowTargets::PermitsBeside(const Ref<engine::Sceneling>& one, const Ref<engine::Sceneling>& target) const {
    return Permits(one) && !(IsQuestOpponent(target) && one->FindComponent<CopEnemyAgent>());
}

bool BlowTargets::MeansAnother(const Ref<engine::Sceneling>& one) const {
    return m_Gangster && one->FindComponent<EnemyAgent>() && !one->FindComponent<GangsterEnemyAgent>();
}

Ref<engine::Sceneling> BlowTargets::GangsterAimedAt() const {
    constexpr float Reach = 3; // metres
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy}, m_Hero->Position())) {
        if (Distance(one->Position(), m_Hero->Position()) > Reach) break;
        const auto gangster = one->FindComponent<GangsterEnemyAgent>();
        if (gangster && gangster->IsAlive() && !gangster->IsProtectedByQuest() && IsAimedAt(one)) return one;
    }
    return {};
}

bool BlowTargets::IsAimedAt(const Ref<engine::Sceneling>& one) const {
    constexpr float Aside = 30, Girth = 0.45f; // degrees, metres
    const Vector3 way = (PositionOf(one) - m_Hero->Position()).Flat(), pushed = PushedWay();
    if (pushed != Vector3::Zero) return Angle(pushed, way) < Aside;
    const auto& aim = m_Hero->GameplayDirector()->VirtualTarget();
    if (!aim) return false;
    const engine::Ray ray = aim->Aim();
    const Vector3 view = ray.direction.Flat().Unit(), fromEye = (PositionOf(one) - ray.origin).Flat();
    return Dot(way, view) > 0 && (fromEye - view * Dot(fromEye, view)).Length() < Girth;
}

bool BlowTargets::IsOpponentClose() const {
    constexpr float Close = 3.5f; // metres
    return m_Opponent && Distance(PositionOf(m_Opponent), m_Hero->Position()) < Close;
}

Ref<engine::Sceneling> BlowTargets::OpponentInView() const {
    constexpr float Aside = 40; // degrees
    const auto camera = m_Opponent ? m_Hero->GameplayDirector()->Camera() : nullptr;
    const bool isInView = camera && Angle(camera->Sceneling()->Forward().Flat(),
                                          (m_Opponent->Position() - m_Hero->Position()).Flat()) < Aside;
    return isInView ? m_Opponent : nullptr;
}

Vector3 BlowTargets::PushedWay() const {
    const auto camera = m_Hero->GameplayDirector()->Camera();
    if (!camera) return {};
    const auto stick = m_Hero->PlayerController()->MoveVector();
    return camera->Sceneling()->Forward().Flat().Unit() * stick.y + camera->Sceneling()->Right() * stick.x;
}

float BlowTargets::DistanceTo(const Ref<engine::Sceneling>& one) const {
    constexpr float Wanted = 0.8f, InView = 0.8f, Aimed = 0.8f, Striking = 0.6f, Lying = 3.2f, Pushed = 3; // metres
    constexpr float Aside = 40;                                                                            // degrees
    const Vector3 way = (PositionOf(one) - m_Hero->Position()).Flat(), pushed = PushedWay();
    const auto person = one->FindComponent<HumanAgent>();
    float distance = way.Length() - (IsQuestOpponent(one) ? Wanted : 0);
    if (person && person->RagdollHelper() && person->RagdollHelper()->VeryRagdolled()) distance += Lying;
    if (pushed != Vector3::Zero) return distance - (Angle(pushed, way) < Aside ? Pushed : 0);
    const auto camera = m_Hero->GameplayDirector()->Camera();
    const auto fists = person ? person->AdvancedFightController() : nullptr;
    return distance - (camera && Dot(way, camera->Sceneling()->Forward()) > 0 ? InView : 0) -
           (IsAimedAt(one) ? Aimed : 0) - (fists && fists->IsStriking() ? Striking : 0);
}

}
