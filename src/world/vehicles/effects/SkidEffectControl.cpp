/*
 * Switches tyre smoke, skid trails and the skid sound on and off together. Two paths decide it:
 * for vehicles in AI mode OnFrame looks at the handbrake at intervals or obeys a forced effect,
 * while ShowSlip is called from outside with the state of the brakes and judges the wheels' slip.
 * Both end in SetSkidding, which acts on changes only. OnFrame disables the component when it has
 * nothing to do, and SetEffectEnabled and SetEffectForced wake it.
 */
#include "world/vehicles/effects/SkidEffectControl.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/effects/WheelEffects.h"

ENGINE_DESCRIBE(App::SkidEffectControl) {
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(isBike);
}

namespace App {

void SkidEffectControl::OnObjectCreated() {
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    _rigidbody = FindInChildren<engine::Body>();
    handbrakeVehicle = FindComponent<IHandbrakeVehicle>();
    if (isBike) {
        // Only the rear wheel is watched, which is why ShowSlip starts at index 0 for bikes.
        wheelColliders = {FindComponent<BikeController>()->bikeWheels.wheels.wheelBackCollider};
        Sceneling()->FindAllInChildren(wheelEffects);
    } else {
        const auto car = FindComponent<CarController>();
        wheelColliders = car->WheelColliders();
        wheelEffects = car->WheelEffects();
    }
}

void SkidEffectControl::SetEffectEnabled(bool isEnabled) {
    if (isEnabled) {
        checkTimer.FakeDone(1);
        SetEnabled(true);
    } else {
        checkTimer.Stop();
        SetSkidding(false);
    }
}

void SkidEffectControl::SetEffectForced(bool isForced) {
    effectForced = isForced;
    // The end of forcing silences the effect only if it is not enabled as well; otherwise the next
    // check in OnFrame decides.
    if (isForced)
        SetEnabled(true);
    else if (!EffectEnabled())
        SetSkidding(false);
}

void SkidEffectControl::OnFrame(float) {
    if (!EffectEnabled() && !effectForced) return SetEnabled(false);
    // Outside AI mode both requests are dropped, so that this check does not compete with
    // ShowSlip.
    if (vehicleModesHandler->Mode() != VehicleMode::AI) {
        SetEffectEnabled(false);
        return SetEffectForced(false);
    }
    if (effectForced) return SetSkidding(true);
    if (checkTimer.InProgress()) return;
    // The handbrake is looked at twice a second, so a skid can start or end up to half a second
    // late.
    checkTimer.Run(0.5f);
    SetSkidding(IsSliding());
}

bool SkidEffectControl::IsSliding() const {
    return handbrakeVehicle->HandbreakInput() > 0.5f && _rigidbody->Velocity().Length() > 0.3f &&
           std::ranges::any_of(wheelColliders, [](const auto& wheel) { return wheel->IsGrounded(); });
}

void SkidEffectControl::ShowSlip(bool isBraking) {
    // A tangent of 0.16 is a slip angle of about 9 degrees.
    constexpr float Least = 0.3f, Drift = 0.16f, Slowest = 7; // seconds, tangent of the slip angle, metres a second
    bool isSlipping = false;
    for (int i = isBike ? 0 : 2; i < wheelColliders.Count(); ++i) // a car's rear ones
        isSlipping |= wheelColliders[i]->IsGrounded() &&
                      (isBraking || std::abs(wheelColliders[i]->GroundContact().sidewaysSlip) > Drift);
    isSlipping &= _rigidbody->Velocity().Length() > Slowest;
    // Each slipping step starts the time anew, so the effect outlasts the last slip by 0.3 seconds
    // and does not flicker when a wheel briefly grips.
    if (isSlipping) m_SlipTimer.Run(Least);
    SetSkidding(isSlipping || m_SlipTimer.InProgress());
}

void SkidEffectControl::SetSkidding(bool isActive) {
    // Callers repeat the same state step after step; without this the sound would start over each
    // time.
    if (std::exchange(skidActive, isActive) == isActive) return;
    for (const auto& wheel : wheelEffects) {
        if (!wheel) continue;
        if (isActive)
            wheel->EmitTyreSmoke();
        else
            wheel->EndSkidTrail();
    }
    if (!audioSource) return;
    if (isActive)
        audioSource->Play();
    else
        audioSource->Stop();
}

}
