#pragma once
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Body;
class NavAgent;
}

namespace App {

class Health;
class IAIEntityBT;
class StreetVehicleModesHelper;
enum class DamageTypes : int32_t;

/// Throws the rider off a bicycle, board or unicycle that hits something or takes heavy damage.
class StreetVehicleCrasher final : public VehicleComponent {
    ENGINE_TYPE(StreetVehicleCrasher)
public:
    const engine::Ref<VehicleComponents>& Components() const { return vehicle; }
    /// Contacts do not count for this many seconds.
    void PreventCrash(float duration) { preventCrashTimer.Run(duration); }
    void Crash() { ThrowRider(lastVelocity, nullptr); }
    /// Makes an AI rider angry at the driver of the vehicle that he touched.
    static void TrySetAggression(const engine::Ref<IAIEntityBT>& rider, const engine::Contact& contact);

    engine::Event<> OnCrash; ///< after a rider was thrown off

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnPhysicsStep(float) override;
    void OnContactEnter(const engine::Contact& contact) override;
    /// A hit can begin with a light touch and deliver its impulse in the next step.
    void OnContactStay(const engine::Contact& contact) override;
    void OnAIContact(const engine::Contact& contact);
    void OnDamage(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor, float crime);
    /// With `blame`, an AI rider holds that contact against whoever caused it.
    void ThrowRider(engine::Vector3 velocity, const engine::Contact* blame);

    float minImpulseMultiplier = 1; ///< factor on the crash impulses at 130 degrees of tilt
    engine::Ref<StreetVehicleModesHelper> streetVehicleModesHelper;
    engine::Ref<engine::NavAgent> agent;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<Health> health;
    engine::Vector3 lastVelocity;
    DurationTimer preventCrashTimer;
};

/// Throws the rider off a motorbike that hits something hard.
class MotorbikeCrasher final : public engine::Component {
    ENGINE_TYPE(MotorbikeCrasher)
private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnContactStay(const engine::Contact& contact) override { OnContactEnter(contact); }

    engine::Held<engine::Blueprint> m_CrashEffect;               ///< a `GameplayEffect`; may be missing
    float commonCrashImpulse = 5000, vehicleCrashImpulse = 4000; ///< newton seconds
    engine::Ref<VehicleComponents> Components;
    engine::Ref<engine::Body> _rigidbody;
    engine::Vector3 lastVelocity;
};

}
