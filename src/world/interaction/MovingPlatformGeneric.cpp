/*
 * Carries people on a moving platform by making them children of it while they are in its trigger.
 * Entering and staying both try to attach; leaving, despawning and releasing all end in Detach,
 * which undoes the parenting, the velocity change and the sight setting. Each late frame measures
 * the platform's velocity and turn, which the attaching and detaching steps and the player's
 * camera then use.
 */
#include "world/interaction/MovingPlatformGeneric.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trains/TrainBumper.h"

ENGINE_DESCRIBE(App::MovingPlatformGeneric) { ENGINE_FIELD(AssignedHumanBumper); }

namespace App {

using engine::Ref;

// Null for whatever is not a creature, which the callers take as nothing to do.
static Ref<Health> RiderOf(const Ref<engine::Collider>& collider) {
    const Struck struck = Identify(collider);
    return struck.IsCreature() ? struck.health : nullptr;
}

void MovingPlatformGeneric::TryAttach(const Ref<engine::Collider>& collider) {
    const Ref<Health> health = RiderOf(collider);
    // Staying calls this again and again, so one already aboard must be turned away here, or the
    // platform's velocity would be subtracted each time.
    if (!health || AttachedHealths.Contains(health) || !WhoIs::Compare(collider, WhoIs::Masks().AllHumans())) return;
    AttachedHealths.Add(health);
    health->Sceneling()->SetParent(Sceneling());
    // On a platform moving at 10, someone running along at 12 keeps 2 aboard; Detach adds the 10
    // again.
    AddVelocity(health, -m_Velocity);
    SetSight(health, engine::Sight::Blocks);
    if (health->Agent) health->Agent->Despawned().AddUnique(this, &MovingPlatformGeneric::OnDespawned);
    if (AssignedHumanBumper) AssignedHumanBumper->SetCollisionIgnore(collider, true);
}

void MovingPlatformGeneric::OnTriggerExit(const Ref<engine::Collider>& collider) {
    const Ref<Health> health = RiderOf(collider);
    if (!health) return;
    if (AttachedHealths.Remove(health)) Detach(health);
    if (!AssignedHumanBumper) return;
    // Done even for one no longer in the list, since ReleaseAll may have let him go before his
    // collider left the trigger.
    AssignedHumanBumper->SetCollisionIgnore(collider, false);
    if (AgentExtensions::IsPlayer(health->Agent)) AssignedHumanBumper->ResetPlayer();
}

/// Aboard he moves relative to the platform; who jumps off keeps its speed.
void MovingPlatformGeneric::AddVelocity(const Ref<Health>& health, engine::Vector3 velocity) {
    const auto body = health->Sceneling()->FindComponent<engine::Body>();
    if (body && !body->IsKinematic()) body->SetVelocity(body->Velocity() + velocity);
}

/// The view passes vehicles, but the player's own room or roof holds it.
void MovingPlatformGeneric::SetSight(const Ref<Health>& health, engine::Sight sight) {
    // Without a vehicle above the platform, or for anyone but the player, sight stays as it is.
    const auto vehicle = Sceneling()->FindInParents<VehicleComponents>();
    if (!vehicle || !AgentExtensions::IsPlayer(health->Agent)) return;
    for (const auto& collider : vehicle->AllColliders)
        if (collider) collider->SetSight(sight);
}

/// The player's view turns along, so that in a bend the room stands still around him.
void MovingPlatformGeneric::OnLateFrame(float deltaTime) {
    // Position and yaw are remembered in every late frame, even with nobody aboard, so a player
    // who boards does not get an old turn all at once.
    const engine::Vector3 position = Sceneling()->Position(), way = position - std::exchange(m_Position, position);
    constexpr float LongestStep = 10; // metres: beyond, it was placed there
    // A way of 0.5 metres in 0.02 seconds gives 25 metres per second; a jump of 40 metres counts
    // as standing still, so nobody is flung off by it.
    m_Velocity = deltaTime > 0 && way.Length() < LongestStep ? way / deltaTime : engine::Vector3();
    // Plain subtraction from 359 to 1 degree would give -358 where the platform turned by 2.
    const float yaw = Sceneling()->EulerAngles().y, turned = engine::DeltaAngle(std::exchange(m_Yaw, yaw), yaw);
    const auto isPlayer = [](const Ref<Health>& health) { return health && AgentExtensions::IsPlayer(health->Agent); };
    if (std::abs(turned) < 0.001f || !AttachedHealths.Find(isPlayer)) return;
    if (const auto camera = ServiceLocator::Get<ThirdPersonCamera>(false))
        camera->SetRotation(engine::Quaternion::Euler(0, turned, 0) * camera->Rotation());
}

// Leaves the list alone: callers take the rider out of it first.
void MovingPlatformGeneric::Detach(const Ref<Health>& health) {
    health->Sceneling()->SetParent({});
    AddVelocity(health, m_Velocity);
    SetSight(health, engine::Sight::Ignored);
    if (health->Agent) health->Agent->Despawned().Remove(this, &MovingPlatformGeneric::OnDespawned);
}

/// A despawned one must not move with the platform.
void MovingPlatformGeneric::OnDespawned(const Ref<Agent>& agent) {
    const Ref<Health> health = agent->Health();
    if (AttachedHealths.Remove(health)) Detach(health);
}

void MovingPlatformGeneric::ReleaseAll(bool kill) {
    // The list is emptied before anyone is killed, so a despawn that follows finds no entry in
    // OnDespawned and cannot detach twice or disturb this loop.
    for (const auto& health : std::exchange(AttachedHealths, {})) {
        if (!health) continue;
        // Killed while still a child of the platform, then detached, so the dead are left behind
        // as well.
        if (kill) health->Kill(nullptr, DamageTypes::None, 0);
        Detach(health);
    }
}

}
