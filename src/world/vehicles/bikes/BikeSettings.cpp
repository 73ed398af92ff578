/*
 * Lists, block by block, the fields of the geared motorbike's setting records for the engine's
 * description system. The blocks hold no logic; defaults and units stand with the declarations in
 * BikeSettings.h. Some records hold others, so a bike's data is a small tree rather than one flat
 * list. The engine headers are included here because BikeSettings.h only forward-declares the
 * audio source, particle and wheel types its references point to.
 */
#include "world/vehicles/bikes/BikeSettings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Wheel.h"

ENGINE_DESCRIBE(App::ConnectWheel) {
    ENGINE_FIELD(wheelFrontRenderer);
    ENGINE_FIELD(wheelBackRenderer);
    ENGINE_FIELD(wheelFrontCollider);
    ENGINE_FIELD(wheelBackCollider);
    ENGINE_FIELD(AxleFront);
    ENGINE_FIELD(AxleBack);
}
ENGINE_DESCRIBE(App::WheelSetting) {
    ENGINE_FIELD(Radius);
    ENGINE_FIELD(Distance);
}
// Both fields are records themselves, and their own fields are listed in the two blocks above.
ENGINE_DESCRIBE(App::BikeWheels) {
    ENGINE_FIELD(wheels);
    ENGINE_FIELD(setting);
}
ENGINE_DESCRIBE(App::BikeParticles) {
    ENGINE_FIELD(shiftParticle1);
    ENGINE_FIELD(shiftParticle2);
}
ENGINE_DESCRIBE(App::HitGround) {
    ENGINE_FIELD(grounded);
    ENGINE_FIELD(brakeSound);
    ENGINE_FIELD(groundSound);
}
ENGINE_DESCRIBE(App::BikeSounds) {
    ENGINE_FIELD(IdleEngine);
    ENGINE_FIELD(LowEngine);
    ENGINE_FIELD(HighEngine);
    ENGINE_FIELD(nitro);
    ENGINE_FIELD(switchGear);
}
// `hitGround` is a list of HitGround records, so its entries rely on that block too. A field added
// to the struct needs its own line here to be part of the description.
ENGINE_DESCRIBE(App::BikeSetting) {
    ENGINE_FIELD(hitGround);
    ENGINE_FIELD(MainBody);
    ENGINE_FIELD(bikeSteer);
    ENGINE_FIELD(maxWheelie);
    ENGINE_FIELD(speedWheelie);
    ENGINE_FIELD(slipBrake);
    ENGINE_FIELD(normalSlipMultiplier);
    ENGINE_FIELD(springs);
    ENGINE_FIELD(dampers);
    ENGINE_FIELD(bikePower);
    ENGINE_FIELD(shiftPower);
    ENGINE_FIELD(brakePower);
    ENGINE_FIELD(shiftCentre);
    ENGINE_FIELD(maxSteerAngle);
    ENGINE_FIELD(maxTurn);
    ENGINE_FIELD(shiftDownRPM);
    ENGINE_FIELD(shiftUpRPM);
    ENGINE_FIELD(idleRPM);
    ENGINE_FIELD(stiffness);
    ENGINE_FIELD(stiffnessSidewaysMin);
    ENGINE_FIELD(stiffnessSidewaysMax);
    ENGINE_FIELD(mass);
    ENGINE_FIELD(forwardAsymptoteValue);
    ENGINE_FIELD(forwardExtremumSlip);
    ENGINE_FIELD(forwardAsymptoteSlip);
    ENGINE_FIELD(sidewaysAsymptoteValue);
    ENGINE_FIELD(sidewaysExtremumSlip);
    ENGINE_FIELD(sidewaysAsymptoteSlip);
    ENGINE_FIELD(automaticGear);
    ENGINE_FIELD(gears);
    ENGINE_FIELD(LimitBackwardSpeed);
    ENGINE_FIELD(LimitForwardSpeed);
}
ENGINE_DESCRIBE(App::IKPointsClass) {
    ENGINE_FIELD(rightHand);
    ENGINE_FIELD(leftHand);
    ENGINE_FIELD(rightFoot);
    ENGINE_FIELD(leftFoot);
}
ENGINE_DESCRIBE(App::BackingIKPoints) {
    ENGINE_FIELD(LeftIKPoint);
    ENGINE_FIELD(RightIKPoint);
}
