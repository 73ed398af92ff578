#include "world/combat/Opponents.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerController.h"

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
    return (person->TargetsManager()->HasTarget(hero) && !isFleeing) || IsQuestOpponent(one);
}

bool IsOpponentNear(const Ref<PlayerAgent>& hero, float distance) {
    for (const auto& one : TargetingManager::NearestByTags({Tags::Enemy, Tags::Boss, Tags::Animal}, hero->Position())) {
        if (Distance(one->Position(), hero->Position()) > distance) return false;
        if (const auto health = HealthOf(one); health && !health->Dead() && IsOpponentOf(one, hero)) return true;
    }
    return false;
}

void BlowTargets::Update(const Ref<PlayerAgent>& hero, bool isAttackHeld, bool isAttackPressed) {
    constexpr float Interval = 0.25f, Calm = 0.7f; // seconds
    constexpr float Near = 8;                      // metres
    m_Hero = hero;
    m_IsPressed = isAttackPressed;
    if (!m_UntilLook.InProgress()) {
        m_IsInFight = IsOpponentNear(hero, Near);
        m_UntilLook.Run(Interval);
    }
    if (m_IsInFight || (isAttackHeld && m_Afterwards.InProgress())) m_Afterwards.Run(Calm);
}

bool BlowTargets::Permits(const Ref<engine::Sceneling>& one) const {
    constexpr float Aside = 45; // degrees
    const auto person = one->FindComponent<EnemyAgent>();
    if (person && person->IsProtectedByQuest()) return false;
    if (!m_Hero || IsOpponentOf(one, m_Hero)) return true; // empty while he holds no weapon
    const auto camera = m_Hero->GameplayDirector()->Camera();
    if (m_IsInFight || !camera) return false;
    const Vector3 way = (PositionOf(one) - m_Hero->Position()).Flat(), view = camera->Sceneling()->Forward().Flat();
    const bool isSeen = Angle(view, way) < Aside;
    if (!m_Afterwards.InProgress()) return isSeen || Angle(m_Hero->Sceneling()->Forward(), way) < Aside;
    const auto stick = m_Hero->PlayerController()->MoveVector();
    const Vector3 pushed = view.Unit() * stick.y + camera->Sceneling()->Right() * stick.x;
    return m_IsPressed && isSeen && pushed != Vector3::Zero && Angle(pushed, way) < Aside;
}

bool BlowTargets::PermitsBeside(const Ref<engine::Sceneling>& one, const Ref<engine::Sceneling>& target) const {
    return Permits(one) && !(IsQuestOpponent(target) && one->FindComponent<CopEnemyAgent>());
}

float BlowTargets::Preference(const Ref<engine::Sceneling>& one) { return IsQuestOpponent(one) ? 0.8f : 0; }

}
