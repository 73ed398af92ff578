/*
 * Decides when a collision or a heavy blow throws a rider off, and with what speed he flies. Each
 * physics step stores the velocity, and the contact handlers compare the impulse, or for AI riders
 * the relative speed, with a limit. All crashes end in FlingRider, which unseats the driver and
 * then sets the speed of his ragdoll. On a street vehicle ThrowRider also frees the vehicle and
 * raises OnCrash.
 */
#include "world/vehicles/riding/Crashers.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Tags.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/GlideController.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::StreetVehicleCrasher) { ENGINE_FIELD(minImpulseMultiplier); }
ENGINE_DESCRIBE(App::MotorbikeCrasher) {
    ENGINE_FIELD(commonCrashImpulse);
    ENGINE_FIELD(vehicleCrashImpulse);
    ENGINE_FIELD(m_CrashEffect);
}

namespace App {

using engine::Contact, engine::Ref, engine::Vector3;

/// Returns the rider; nothing when nobody rides.
static Ref<AbstractVehicleDriver> FlingRider(VehicleComponents& vehicle, Vector3 velocity) {
    const auto rider = vehicle.KickOffCurrentDriver(false, false, false);
    if (const auto ragdoll = rider ? rider->FindComponent<RagdollHelper>() : nullptr)
        ragdoll->SetRagdollVelocity(velocity);
    return rider;
}

/// Under an AI rider the body is frozen, so the car has hit it like a post. Once free, they collide with their masses.
static void ReturnImpulse(const Contact& contact) {
    // Walls and ground have no body to push.
    if (!contact.body) return;
    for (const auto& each : contact.points) contact.body->AddForceAt(each.impulse, each.point, engine::Push::Impulse);
}

void StreetVehicleCrasher::OnInitialize() {
    streetVehicleModesHelper = GetComponentSafe<StreetVehicleModesHelper>(this);
    agent = GetComponentSafe<engine::NavAgent>(this);
    _rigidbody = GetComponentSafe<engine::Body>(this);
    health = GetComponentSafe<Health>(this);
    if (health) health->OnDamage().Add(this, &StreetVehicleCrasher::OnDamage);
}

void StreetVehicleCrasher::OnDeinitialize() {
    if (health) health->OnDamage().Remove(this, &StreetVehicleCrasher::OnDamage);
}

void StreetVehicleCrasher::OnPhysicsStep(float) {
    if (!isInitialized) return;
    const bool isAI = streetVehicleModesHelper->Mode() == StreetVehicleMode::AI;
    // Kept because the body has already been slowed when a contact is reported; the rider should
    // fly on at the speed from before. Under AI the agent moves the vehicle, so the speed comes
    // from there.
    lastVelocity = isAI ? agent->Velocity() : _rigidbody->Velocity();
}

void StreetVehicleCrasher::OnContactEnter(const Contact& contact) {
    constexpr float CommonImpulse = 800, VehicleImpulse = 600; // newton seconds
    constexpr float FullTilt = 130;                            // degrees
    if (!isInitialized || !IsEnabled() || preventCrashTimer.InProgress()) return;
    if (streetVehicleModesHelper->Mode() == StreetVehicleMode::AI) return OnAIContact(contact);
    // In the vehicle's own frame, without the part along its upright axis: a hard landing on the
    // wheels is no crash.
    const float impulse = Sceneling()->DirectionToLocal(contact.impulse).Flat().Length();
    // The further it leans, the less it takes. With a minimum of 0.5, a tilt of 65 degrees gives
    // 0.75, which lowers 800 to 600 and, against vehicles, 600 to 450.
    const float factor = engine::Lerp(1, minImpulseMultiplier, Angle(Sceneling()->Up(), Vector3::Up) / FullTilt);
    if (impulse > (contact.object->Tag() == Tags::Vehicle ? VehicleImpulse : CommonImpulse) * factor) Crash();
}

void StreetVehicleCrasher::OnContactStay(const Contact& contact) {
    // Left to the player's mode, as AI contacts are judged by speed and not by impulse.
    if (isInitialized && streetVehicleModesHelper->Mode() == StreetVehicleMode::Player) OnContactEnter(contact);
}

void StreetVehicleCrasher::OnAIContact(const Contact& contact) {
    constexpr float HarmlessSpeed = 7; // km/h
    if (contact.object->Tag() == Tags::Vehicle) {
        const Vector3 other = contact.body ? contact.body->Velocity() : Vector3();
        // The speed is relative, in km/h: a car at 5 m/s behind a rider at 4 m/s comes to 3.6 and
        // does no harm. An obstacle without a body counts as standing still.
        if ((agent->Velocity() - other).Length() * 3.6f <= HarmlessSpeed) return;
        ReturnImpulse(contact);
        ThrowRider(lastVelocity, &contact);
    } else if (WhoIs::Compare(contact.collider, WhoIs::Entities().Player)) {
        const auto player = gameplayDirector->Player();
        // The player knocks a rider down when his glide is one that can crash. The rider leaves
        // with the mean of both velocities: 4 and 10 m/s in one direction give 7.
        if (player && player->GlideController() && player->GlideController()->Crashable())
            ThrowRider(Lerp(lastVelocity, player->Rigidbody()->Velocity(), 0.5f), &contact);
    }
}

void StreetVehicleCrasher::ThrowRider(Vector3 velocity, const Contact* blame) {
    const auto rider = FlingRider(*vehicle, velocity);
    if (rider) {
        if (blame) TrySetAggression(rider->Owner().As<IAIEntityBT>(), *blame);
        OnCrash.Raise();
    }
    // Happens even when the saddle was empty.
    streetVehicleModesHelper->SetFreeState();
    if (rider) _rigidbody->SetVelocity(velocity); // after the switch: a frozen body would drop it
}

void StreetVehicleCrasher::TrySetAggression(const Ref<IAIEntityBT>& rider, const Contact& contact) {
    // Leads from the touched collider by its hit zone to the vehicle and its driver. If a link is
    // missing, nobody is blamed.
    const auto zone = rider && contact.collider ? contact.collider->FindComponent<HitZone>() : nullptr;
    const auto other = zone ? zone->Owner().As<VehicleComponents>() : nullptr;
    const auto driver = other ? other->GetCurrentDriver() : nullptr;
    if (driver && rider->TargetsManager())
        rider->TargetsManager()->SetAggression(driver->Owner(), AggressionType::VehicleCollision, 0);
}

void StreetVehicleCrasher::OnDamage(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor, float) {
    constexpr float HarmlessDamage = 50;
    constexpr float RiderSpeed = 15; // metres per second
    constexpr float Impulse = 50;    // newton seconds
    // Exactly 50 still counts as harmless.
    if (damage <= HarmlessDamage) return;
    const auto player = gameplayDirector->Player();
    const bool isUpwards = !player || health->Sceneling()->Tag() == Tags::Player;
    // Away from the player, or straight up when there is none or the damaged object itself carries
    // the player's tag.
    const Vector3 direction = isUpwards ? Vector3::Up : (Position() - player->Position()).Unit();
    if (const auto rider = FlingRider(*vehicle, direction * RiderSpeed)) {
        // The blow to the vehicle is passed on in full to the rider's own health.
        rider->Owner()->Health()->ApplyDamage(damage, kind, aggressor, {}, 1);
        OnCrash.Raise();
    }
    // The vehicle is pushed whether or not somebody rode it; at 25 kg this adds 2 metres per
    // second.
    _rigidbody->AddForce(direction * Impulse, engine::Push::Impulse);
}

void MotorbikeCrasher::OnObjectCreated() {
    Components = GetComponentSafe<VehicleComponents>(this);
    _rigidbody = GetComponentSafe<engine::Body>(this);
}

void MotorbikeCrasher::OnPhysicsStep(float) { lastVelocity = _rigidbody->Velocity(); }

void MotorbikeCrasher::OnContactEnter(const Contact& contact) {
    const float impulse = contact.impulse.Flat().Length();
    // Above the common limit anything throws him off; between the two limits, a vehicle does. By
    // default 4500 is a crash against a car but not against a wall.
    if (impulse <= commonCrashImpulse && !(contact.object->Tag() == Tags::Vehicle && impulse > vehicleCrashImpulse))
        return;
    const auto rider = FlingRider(*Components, lastVelocity);
    // Later contacts of the same crash end here too, as the saddle is empty by then, so the effect
    // is not repeated.
    if (!rider || !rider->IsPlayer()) return;
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    // The director, the effect and its manager may each be absent; then the crash goes without an
    // effect.
    const auto effects = director && m_CrashEffect ? director->GetManager<EffectsManager>() : nullptr;
    if (const auto shown = effects ? effects->GetEffect(m_CrashEffect) : nullptr)
        shown->Activate(Sceneling()->Position());
}

}
