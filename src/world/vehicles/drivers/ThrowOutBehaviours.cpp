// Animator state behaviours that line up the two characters of a throw-out; only content refers to them.
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "world/vehicles/Drivers.h"

namespace App {

using engine::Animator, engine::Ref, engine::StateInfo, engine::Vector3;

namespace {

/// Pulls the thrower to a fixed point beside his victim.
class ThrowOutActorBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(ThrowOutActorBehaviour)
public:
    void OnStateEnter(Animator& animator, const StateInfo&, int) override {
        const auto vehicleOf = [](const auto& driver) { return driver ? driver->Vehicle() : nullptr; };
        const auto motorbike = vehicleOf(animator.FindComponent<BikeDriver>());
        const auto vehicle = motorbike ? motorbike : vehicleOf(animator.FindComponent<CarDriver>());
        m_kickedDriver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
        m_offset = motorbike ? m_BikeOffset : m_CarOffset;
    }

    void OnStateMove(Animator& animator, const StateInfo&, int) override {
        // A victim who is out already has left the seat's space.
        if (!m_kickedDriver || !m_kickedDriver->Running()) return;
        const auto self = animator.Sceneling();
        const Vector3 target = PivotOffset();
        const Vector3 position = Lerp(self->Position(), target, 2 * engine::Time::Delta());
        const bool hasArrived = Distance(position, target) < 0.02f;
        self->SetPosition(hasArrived ? target : position);
        if (hasArrived) m_kickedDriver = {};
    }

private:
    Vector3 PivotOffset() const { return m_kickedDriver->Sceneling()->PointToWorld(m_offset); }

    // Where the thrower stands, in the victim's space; they depend on where the clips have their root
    Vector3 m_CarOffset{-0.44f, -0.618f, -0.676f};
    Vector3 m_BikeOffset{-0.385f, -0.085f, -0.227f};
    Ref<AbstractVehicleDriver> m_kickedDriver; ///< while he is followed
    Vector3 m_offset;
};

/// Lets the clip's root motion drag the victim out of the seat.
class ThrowOutVictimBehavior final : public engine::StateBehaviour {
    ENGINE_TYPE(ThrowOutVictimBehavior)
public:
    void OnStateEnter(Animator& animator, const StateInfo&, int) override {
        m_HadRootMotion = animator.HasRootMotion();
        animator.SetRootMotion(true);
    }
    void OnStateExit(Animator& animator, const StateInfo&, int) override { animator.SetRootMotion(m_HadRootMotion); }
    void OnStateMove(Animator& animator, const StateInfo&, int) override {
        if (animator.Sceneling()->Parent()) animator.Sceneling()->SetPosition(animator.RootPosition());
    }

private:
    bool m_HadRootMotion = false;
};

}
}

ENGINE_DESCRIBE(App::ThrowOutActorBehaviour) {
    ENGINE_FIELD(m_CarOffset);
    ENGINE_FIELD(m_BikeOffset);
}
ENGINE_DESCRIBE(App::ThrowOutVictimBehavior) {}
