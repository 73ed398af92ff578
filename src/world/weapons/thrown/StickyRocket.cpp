/*
 * Fixes a rocket to a rigid body and, once launched, pushes that body from the rocket's own
 * position on each physics step. Place stores the target and makes the rocket a child of the body.
 * Launch needs that body, and starts the sound, the exhaust, the damage component and the hold on
 * the host. Until both have run, the physics step does nothing.
 */
#include "world/weapons/thrown/StickyRocket.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/projectiles/Damage.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::StickyRocket) {
    ENGINE_FIELD(thrustForceOnHumans);
    ENGINE_FIELD(thrustForceOnCars);
    ENGINE_FIELD(m_Exhaust);
}

namespace App {

using engine::Time, engine::Vector3;

void StickyRocket::OnInitialize() {
    damage = FindComponent<Damage>();
    damage->Initialize(this);
    damage->SetEnabled(false);
}

void StickyRocket::Place(const TargetColliderInfo& info, Vector3 direction) {
    if (!info.hit.collider) return engine::Log::Error("Collider is NULL! This should not happen!");
    m_Target = info;
    Sceneling()->SetParent(info.rigidbody->Sceneling());
    Sceneling()->SetPose(info.hit.point, engine::Quaternion::Look(direction));
}

void StickyRocket::OnObjectDisabled() {
    // Its host has despawned: it must not come back with the next one from that pool.
    if (engine::Ref(this) && m_Target.rigidbody) Sceneling()->Destroy();
}

void StickyRocket::Launch() {
    // The flag is only set when there is a body, so a call without one does not use up the launch.
    // A second call ends here.
    if (!m_Target.rigidbody || std::exchange(m_IsLaunched, true)) return;
    PlaySafe(m_AudioSource);
    m_Exhaust->SetActive(true);
    // Dated back by 0.2 s: a rocket that pushes downwards from the start gets its extra lift for
    // about 0.3 s instead of 0.5 s.
    lastThrustUpwardsTime = Time::Now() - 0.2;
    if (!m_Target.isCar) ThrowDown();
    m_Host = BodyHold((m_Target.ragdollHelper ? m_Target.ragdollHelper->Sceneling() : m_Target.rigidbody->Sceneling()));
    m_Host.SetDetection(m_Target.rigidbody, engine::Detection::Continuous).BlockStandUp(bool(m_Target.ragdollHelper));
    damage->SetOwner(Owner());
    damage->SetEnabled(true);
}

void StickyRocket::ThrowDown() {
    const auto ragdoll = m_Target.ragdollHelper;
    if (!ragdoll) return;
    // The one he rides now, which need not be the one on which he got the rocket.
    if (const auto vehicle = ragdoll->FindInParents<VehicleComponents>()) vehicle->KickOffCurrentDriver(false, false);
    ragdoll->SetRagdolled(true);
    if (const auto voice = ragdoll->FindComponent<engine::AudioSource>(); voice && !voice->IsPlaying()) voice->Play();
}

void StickyRocket::OnFixedUpdate(float) {
    constexpr float FastestLift = 4; // metres a second
    const auto body = m_Target.rigidbody;
    if (!m_IsLaunched || !body) return;
    const float force = m_Target.isCar ? thrustForceOnCars : thrustForceOnHumans;
    const Vector3 thrustDirection = -Sceneling()->Forward();
    body->AddForceAt(thrustDirection * force, Position());
    if (thrustDirection.y >= 0) lastThrustUpwardsTime = Time::Now();
    // The lift lasts until half a second after the thrust last pointed level or upwards, and
    // pauses while the host already rises at 4 m/s or more.
    if (body->Velocity().y < FastestLift && Time::Now() - lastThrustUpwardsTime < 0.5)
        body->AddForceAt(Vector3::Up * force, Position());
}

}
