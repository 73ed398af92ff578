/*
 * Tells derived classes when the collider beside them goes wholly under water and when it comes up
 * again. Enter and exit events share one search for the water, while the physics step runs
 * OnFixedUpdate, which measures the depth as long as there is an active water. Derived classes
 * fill in the hooks or replace the two depth tests.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Body;
}

namespace App {

class Water;

/// Watches how far the collider beside it is under water. It looks ten times a second.
class BaseUnderwaterTrigger : public engine::Component {
    ENGINE_TYPE(BaseUnderwaterTrigger)
public:
    // Without an active water both answers are false, whatever the last measurement left in the
    // flags.
    bool IsUnderWater() const { return activeWater && isUnderWater; }                 ///< wholly
    bool IsPartialyUnderWater() const { return activeWater && isPartialyUnderwater; } ///< its lower end at least
    const engine::Ref<Water>& ActiveWater() const { return activeWater; }
    const engine::Ref<engine::Body>& Rigidbody() const { return thisRigidbody; }
    const engine::Ref<engine::Collider>& Collider() const { return thisCollider; }
    // Restarts the timer too, so the first measurement in this water comes after the interval, not
    // at once.
    void SetActiveWater(const engine::Ref<Water>& water);

protected:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    // Sealed, so that derived classes enter the physics step through OnFixedUpdate.
    void OnPhysicsStep(float step) final { OnFixedUpdate(step); }
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override { TriggerChanged(collider); }
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override { TriggerChanged(collider); }

    // Called once the body and the collider have been looked up.
    virtual void OnInitialize() {}
    virtual void OnUnderwaterOn() {}
    virtual void OnUnderwaterOff() {}
    /// Overrides call this first.
    virtual void OnFixedUpdate(float step);
    // OnFixedUpdate calls both tests only with an active water, so they use it unchecked.
    virtual bool IsPartialyUnderwater_Internal() const;
    virtual bool IsUnderwater_Internal() const;

private:
    static constexpr float CHECK_FREQUENCY = 0.1f; ///< seconds

    void TriggerChanged(const engine::Ref<engine::Collider>& collider);
    void CheckActiveWater();
    void SetIsUnderWater(bool isUnder);

    engine::Ref<engine::Collider> thisCollider;
    engine::Ref<Water> activeWater; ///< that it touches
    engine::Ref<engine::Body> thisRigidbody;
    bool isUnderWater = false, isPartialyUnderwater = false;
    DurationTimer underwaterStateChecker;
};

}
