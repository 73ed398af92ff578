#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"

namespace App {

using engine::Ref, engine::Vector3;
using Key = EnemyBlackboardKey;

/// When the hero sees hardly anybody in front of him, sends somebody who walks near by to do something there. So the
/// few people of a low quality are where he is.
class StreetCompany final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(StreetCompany)
public:
    bool CanUpdate() const override { return m_Spawner && m_Activities && m_Spawner->CanSpawn(); }
    void Update(float) override {
        constexpr float Interval = 1; // seconds
        const auto hero = m_GameplayDirector->Player();
        if (!m_Timer.Done() || !hero) return;
        m_Timer.Run(Interval);
        if (hero->GetVehicle() || !hero->IsGrounded() || CountCompany(hero->Position()) >= Enough) return;
        const auto stage = FindStage(hero->Position());
        const auto guest = stage ? FindGuest(stage->Position()) : nullptr;
        if (!guest) return;
        m_Activities->Reserve(stage, guest);
        guest->AICharacterController()->SwitchBehaviour(m_VisitBehaviourID);
    }

private:
    static constexpr int Enough = 3;
    static constexpr float Reach = 22; ///< metres from the hero

    void OnInitialized() override {
        m_Spawner = m_GameplayDirector->GetManager<HumanSpawner>();
        m_Activities = m_GameplayDirector->GetManager<AIActivityManager>();
    }

    /// Those before him, and those who are on their way there.
    int CountCompany(Vector3 hero) const {
        return int(std::ranges::count_if(m_Spawner->SpawnedEnemies(), [&](const Ref<EnemyAgent>& one) {
            if (!one || !one->IsAlive()) return false;
            const auto point = one->Blackboard()->GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint);
            const Vector3 place = point ? point->Position() : one->Position();
            return Distance(place, hero) < Reach && IsInPlainView(m_GameplayDirector, place, 0, 2 * Reach);
        }));
    }

    Ref<AIActivityPoint> FindStage(Vector3 hero) const {
        constexpr float Ahead = 11, Elbows = 4; // metres
        const auto camera = m_GameplayDirector->Camera();
        if (!camera) return {};
        const Vector3 middle = hero + camera->Sceneling()->Forward().Flat().Unit() * Ahead;
        return m_Activities->GetBestActivityPoint(middle, Reach, [&](const AIActivityPoint& point) {
            return point.IsForPassersBy() && point.IsForNewcomers() && Distance(point.Position(), hero) > Elbows &&
                   Distance(point.Position(), middle) < Reach &&
                   IsInPlainView(m_GameplayDirector, point.Position(), 0, 2 * Reach);
        });
    }

    Ref<EnemyAgent> FindGuest(Vector3 stage) const {
        constexpr float Farthest = 60; // metres
        Ref<EnemyAgent> guest;
        float nearest = Farthest;
        for (const auto& one : m_Spawner->SpawnedEnemies()) {
            if (!one || !one->IsAlive() || one->Settings()->Type() != EnemyType::Civil || one->IsQuestOnly ||
                one->GetVehicle() || one->IsScared() || one->HasTarget() || !one->AICharacterController()->HasTree())
                continue;
            EnemyBlackboard& notes = *one->Blackboard();
            const float distance = Distance(one->Position(), stage);
            if (distance >= nearest || notes.GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint) ||
                notes.GetValue<int>(Key::DialogID) >= 0 || !notes.GetValue<std::string>(Key::QuestID).empty() ||
                notes.GetValue<bool>(Key::IsWaitingForPickup))
                continue;
            guest = one;
            nearest = distance;
        }
        return guest;
    }

    std::string m_VisitBehaviourID;
    Ref<HumanSpawner> m_Spawner;
    Ref<AIActivityManager> m_Activities;
    DurationTimer m_Timer;
};

}

ENGINE_DESCRIBE(App::StreetCompany) { ENGINE_FIELD(m_VisitBehaviourID); }
