#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/NavMeshUtils.h"
#include "world/vehicles/VehiclesManager.h"

namespace App {

using engine::Ref, engine::Vector3;

/// A figure without a mind of its own that runs out of a vehicle's way, and comes back once the place is free again.
class Sidestepper final : public BaseBehaviour {
    ENGINE_TYPE(Sidestepper)
private:
    static constexpr float Girth = 0.3f, Height = 1.8f; ///< metres

    void OnObjectDisabled() override {
        if (m_IsAway) GoHome();
    }

    void OnFrame(float deltaTime) override {
        constexpr float LookEvery = 0.1f, Rest = 1.5f; // seconds
        if ((m_LookTime -= deltaTime) <= 0) {
            m_LookTime = LookEvery;
            const auto director = ServiceLocator::Get<GameplayDirector>(false);
            const auto vehicles = director ? director->GetManager<VehiclesManager>() : nullptr;
            if (!vehicles) return;
            if (const Vector3 aside = vehicles->GetStepAside(Position()); IsSet(aside))
                Dodge(aside);
            else if (m_IsAway && engine::Time::Now() > m_DodgedAt + Rest && !IsSet(vehicles->GetStepAside(m_Home)) &&
                     IsFree(m_Home))
                m_Goal = m_Home;
        }
        if (m_IsAway) Run(deltaTime);
    }

    void Dodge(Vector3 aside) {
        constexpr float Spare = 0.4f; // metres
        if (!std::exchange(m_IsAway, true)) {
            m_Home = Position();
            m_Rotation = Sceneling()->Rotation();
        }
        const Vector3 goal = Position() + aside + aside.Unit() * Spare;
        if (engine::Time::Now() > m_DodgedAt + 0.5) m_Goal = IsFree(goal) ? goal : Position() - aside;
        m_DodgedAt = engine::Time::Now();
        if (const auto collider = FindComponent<engine::Collider>())
            collider->SetEnabled(false); // it would stop the car
    }

    void Run(float deltaTime) {
        constexpr float Fast = 4.5f, Slow = 1.8f; // metres per second
        const Vector3 way = (m_Goal - Position()).Flat();
        if (way.Length() < 0.02f) {
            Play("idle");
            if (m_Goal == m_Home) GoHome();
            return;
        }
        Play("jog");
        const bool isBack = m_Goal == m_Home;
        Sceneling()->SetPose(MoveTowards(Position(), m_Goal, (isBack ? Slow : Fast) * deltaTime),
                             engine::Quaternion::Look(way));
    }

    void GoHome() {
        m_IsAway = false;
        Sceneling()->SetPose(m_Home, m_Rotation);
        if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(true);
    }

    bool IsFree(Vector3 place) const {
        constexpr engine::LayerMask Solid{LayerMasks::Obstacles.bits |
                                          LayerMasks::Of({Layers::Impact, Layers::Player}).bits};
        return engine::Physics::IsCapsuleFree(place + Vector3::Up * (2 * Girth), place + Vector3::Up * (Height - Girth),
                                              Girth, {.layers = Solid, .hitsTriggers = false, .without = Sceneling()});
    }

    void Play(std::string_view clip) const {
        if (const auto figure = FindInChildren<engine::ClipPlayer>(); figure && !figure->IsPlaying(clip))
            figure->CrossFade(clip, 0.15f);
    }

    Vector3 m_Home, m_Goal;
    engine::Quaternion m_Rotation; ///< at home
    double m_DodgedAt = -10;
    float m_LookTime = 0; ///< seconds
    bool m_IsAway = false;
};

}

ENGINE_DESCRIBE(App::Sidestepper) {}
