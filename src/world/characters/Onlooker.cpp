#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/melee/AdvancedFightController.h"

namespace App {

/// Turns his head to the hero's brawl, as long as it is none of his business. Only the picture changes.
class Onlooker final : public UpdatableAgentComponent {
    ENGINE_TYPE(Onlooker)

    void OnUpdate(float deltaTime) override {
        constexpr float Interval = 0.5f, Turning = 3; // seconds; of the whole turn a second
        if ((m_UntilLook -= deltaTime) <= 0) {
            m_UntilLook = Interval;
            m_Looks = SeesBrawl();
        }
        m_Turned = engine::MoveTowards(m_Turned, float(m_Looks), Turning * deltaTime);
    }
    void OnDespawned() override {
        m_Looks = false;
        m_Turned = 0;
    }
    void OnInverseKinematics(int layer) override {
        const auto hero = layer == 0 && m_Turned > 0 ? gameplayDirector->Player() : nullptr;
        if (hero) owner->Animator()->SetLookAt(hero->Position() + engine::Vector3::Up * HeadHeight, m_Turned, 0.2f);
    }

    bool SeesBrawl() const {
        constexpr float Reach = 15, Aside = -0.3f; // metres; the cosine of the farthest that his head turns
        const auto hero = gameplayDirector ? gameplayDirector->Player() : nullptr;
        const auto self = owner.As<EnemyAgent>();
        if (!hero || !self || !self->IsAlive() || self->HasTarget() || self->IsScared() || self->GetVehicle())
            return false;
        const auto& fists = hero->AdvancedFightController();
        const engine::Vector3 way = hero->Position() - self->Position();
        return fists && fists->NeedStrafeWalk() && way.Length() < Reach &&
               Dot(way.Flat().Unit(), self->Sceneling()->Forward()) > Aside;
    }

    static constexpr float HeadHeight = 1.5f; ///< metres
    bool m_Looks = false;
    float m_Turned = 0;    ///< 0..1
    float m_UntilLook = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::Onlooker) {}
