/*
 * Runs a helicopter's flight from the start of the rotor through the climb to the landing. The
 * driver sets active; Update notices it, starts the climb and lets ApplyState bring rotors, sound,
 * controller and body into line. OnPhysicsStep lifts the body to minY and then enables the
 * controller, or pushes it down during a landing, which Update ends by landingStopTimer. The flags
 * raising and landing mark the phases in which the pilot does not steer.
 */
#include "world/vehicles/aircraft/HelicopterManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/HelicopterController.h"
#include "world/vehicles/drivers/AircraftDrivers.h"

ENGINE_DESCRIBE(App::HelicopterZone) { ENGINE_FIELD(m_GroundCollider); }
ENGINE_DESCRIBE(App::HelicopterManager) {
    ENGINE_FIELD(minY);
    ENGINE_FIELD(landDistance);
    ENGINE_FIELD(raisingSpeed);
    ENGINE_FIELD(landForce);
    ENGINE_FIELD(landDuration);
    ENGINE_FIELD(areaCollider);
    ENGINE_FIELD(propelerBlur);
    ENGINE_FIELD(propelerRotator);
    ENGINE_FIELD(propelerBlur2);
    ENGINE_FIELD(propelerRotator2);
}

namespace App {

using engine::Ref, engine::Vector3;

// Shows either the blur or the still rotor. Empty references are skipped, so a helicopter with one
// rotor can pass its missing second one.
static void ShowRotor(const Ref<engine::Sceneling>& blur, const Ref<engine::Component>& rotator, bool isSpinning) {
    if (blur) blur->SetActive(isSpinning);
    if (!rotator) return;
    rotator->SetEnabled(isSpinning);
    if (const auto still = rotator->FindComponent<engine::Renderer>()) still->SetEnabled(!isSpinning);
}

void HelicopterManager::OnInitialize() {
    _rigidbody = FindComponent<engine::Body>();
    health = FindInChildren<Health>();
    controller = FindComponent<HelicopterController>();
    tiltController = FindInChildren<TiltController>();
    rotorSound = FindComponent<engine::AudioSource>();
    m_TransformableObject = FindComponent<App::TransformableObject>();
    helicopterZone = gameplayDirector->GetGameplayObject<HelicopterZone>();
    ApplyState();
}

void HelicopterManager::OnDespawn() {
    // Comes first, because ApplyState reads the flags cleared here.
    StopFlight();
    ApplyState();
    tiltController->Sceneling()->SetLocalRotation({});
}

bool HelicopterManager::CanLand() const {
    constexpr engine::LayerMask Grounds =
        LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Climbable, Layers::Ground});
    constexpr float Lift = 0.5f; // metres: a ray does not see the ground that it starts on
    if (!IsFlying()) return false;
    const engine::Filter filter{.layers = Grounds, .hitsTriggers = false, .without = Sceneling()};
    // The ray starts higher by Lift and is longer by as much, so 30.5 m of ray still reach 30 m
    // below the helicopter.
    return bool(engine::Physics::CastRay(Position() + Vector3::Up * Lift, Vector3::Down, landDistance + Lift, filter));
}

bool HelicopterManager::IsFlying() const { return active && !raising && !landing && !health->Dead(); }

void HelicopterManager::Land() {
    if (CanLand()) BeginLanding();
}

// The area collider and the zone's ground go off together, or the floor of the airspace would stop
// the descent. The flag active stays true until the landing ends, so the rotors keep turning.
void HelicopterManager::BeginLanding() {
    landing = true;
    areaCollider->SetActive(false);
    SetZoneGroundActive(false);
    landingStopTimer.Run(landDuration);
}

void HelicopterManager::Abandon() {
    if (IsFlying()) BeginLanding();
    // During the climb no landing begins; clearing active lets the next ApplyState stop the climb
    // and park the body.
    if (!landing) active = false;
}

void HelicopterManager::SetZoneGroundActive(bool isActive) const {
    if (helicopterZone) helicopterZone->GroundCollider()->Sceneling()->SetActive(isActive);
}

void HelicopterManager::StartRaising() {
    raising = true;
    if (!rotorSound->IsPlaying()) rotorSound->Play();
}

void HelicopterManager::StopFlight() {
    active = raising = landing = false;
    landingStopTimer.Stop();
}

void HelicopterManager::Update(float) {
    if (!isInitialized) return;
    // ApplyState must not run for a wreck: it would switch gravity off or make the body kinematic,
    // and the fall would stop.
    if (health->Dead()) return areaCollider->SetActive(false);
    // ApplyState makes the rotator follow active, so a rotator that is still off marks the first
    // update after active was set. Tested after ApplyState, this would not fire.
    if (active && !propelerRotator->IsEnabled()) StartRaising();
    ApplyState();
    if (!landingStopTimer.Done()) return;
    constexpr float Sinking = 1; // metres per second
    // Without a driver the landing lasts until the fall is over: at 3 m/s downwards the timer runs
    // for another 0.2 s, at 0.5 m/s the flight ends.
    if (!vehicle->driver && _rigidbody->Velocity().y < -Sinking)
        return landingStopTimer.Run(0.2f); // abandoned high above the ground, it would stay in the air
    StopFlight();
    tiltController->Sceneling()->SetLocalRotation({}); // or it would stay parked at the last lean
}

void HelicopterManager::ApplyState() {
    // BeginLanding has switched it off, and this code runs again on later updates of the same
    // landing.
    if (!landing) areaCollider->SetActive(active);
    ShowRotor(propelerBlur, propelerRotator, active);
    ShowRotor(propelerBlur2, propelerRotator2, active);
    tiltController->SetEnabled(active);
    const bool isCarried = BodyHold::IsHeld(_rigidbody->Sceneling());
    if (active) {
        if (!isCarried) _rigidbody->SetUsesGravity(false); // whoever lifted or threw it has left it on
        return;
    }
    raising = false;
    controller->SetEnabled(false);
    if (!isCarried) _rigidbody->SetKinematic(true);
    rotorSound->Stop();
}

void HelicopterManager::OnPhysicsStep(float step) {
    if (!isInitialized || health->Dead()) return;
    if (!raising) {
        if (landing) _rigidbody->AddForce(Vector3::Down * landForce);
        return;
    }
    constexpr float Tolerance = 0.001f; // metres
    const Vector3 position = _rigidbody->Position();
    // At 2 m/s and a step of 0.02 s it rises 0.04 m, and it does not pass minY. A helicopter that
    // is already that high skips the climb.
    if (position.y < minY - Tolerance)
        return _rigidbody->MoveTo(engine::MoveTowards(position, {position.x, minY, position.z}, raisingSpeed * step),
                                  _rigidbody->Rotation());
    raising = false;
    controller->SetEnabled(active);
    _rigidbody->SetKinematic(false);
    // A landing switched the zone's ground off; it returns at the end of the climb, when it can no
    // longer block the way up.
    SetZoneGroundActive(true);
}

// --- As one form of a transformable vehicle

void HelicopterManager::Initialize(const Object& owner, const Ref<VehicleComponents>& hub) {
    m_Owner = owner;
    m_VehicleComponents = hub;
    if (!m_TransformableObject) return;
    m_TransformableObject->Initialize([this](const std::string&) { OnTransformationStarted(); },
                                      [this] { OnTransformationEnded(); }, hub, owner);
}

void HelicopterManager::Activate(const Object& owner, const Ref<VehicleComponents>& hub, const TransformableSettings&) {
    m_Owner = owner;
    owner->FindComponent<HelicopterDriver>()->SetTransformableDriver(true, true, hub);
    StartRaising();
}

void HelicopterManager::OnTransformationStarted() {
    StopFlight();
    _rigidbody->SetKinematic(false);
    areaCollider->SetActive(true);
    SetActive(false);
}

void HelicopterManager::OnTransformationEnded() {
    // Taking the owner out makes a repeated call do nothing until an owner is set again.
    if (const Object owner = std::exchange(m_Owner, {}))
        owner->FindComponent<HelicopterDriver>()->SetTransformableDriver(false, true, m_VehicleComponents);
}

}
