/*
 * Switches a small street vehicle between being ridden by the player, ridden by AI, standing empty
 * and being left free. Each of the four state setters starts with Enter, which stores the mode and
 * applies colliders and body properties, and later calls EnableControllers, which reads that
 * stored mode. An empty vehicle is held standing for one second, until the timer polled in
 * OnUpdate sets it free.
 */
#include "world/vehicles/StreetVehicleModesHelper.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/bikes/BicycleController.h"
#include "world/vehicles/bikes/BicycleParts.h"
#include "world/vehicles/boards/PlayerSkateboardController.h"
#include "world/vehicles/boards/SkateboardParts.h"
#include "world/vehicles/riding/AIRiders.h"
#include "world/vehicles/riding/PlayerRiders.h"
#include "world/vehicles/riding/UnicycleAnimatorHandler.h"

ENGINE_DESCRIBE(App::StreetVehicleModesHelper) {
    ENGINE_FIELD(ModifyRigidbodyProperties);
    ENGINE_FIELD(wheelHubs);
    ENGINE_FIELD(defaultColliders);
    ENGINE_FIELD(playerStateColliders);
    ENGINE_FIELD(playerStateMass);
    ENGINE_FIELD(playerStateDrag);
    ENGINE_FIELD(playerStateAngularDrag);
    ENGINE_FIELD(freeStateDrag);
    ENGINE_FIELD(freeStateAngularDrag);
}

namespace App {

using engine::Freeze;

// Yaw stays free, so a vehicle held this way can still turn but cannot tip over.
static constexpr Freeze FreezeTilt = Freeze::RotationX | Freeze::RotationZ;
static constexpr float StandingSeconds = 1;

void StreetVehicleModesHelper::OnInitialize() {
    vehicleType = vehicle->type;
    _rigidbody = GetComponentSafe<engine::Body>(this);
    switch (vehicleType) {
    case VehicleType::Bicycle:
        aIVehicleController = GetComponentSafe<AIBicycleController>(this);
        playerVehicleController = FindComponent<PlayerBicycleController>();
        // A bicycle comes with one of two player controllers. This one is the fallback, and the
        // rest of the class treats both alike.
        if (!playerVehicleController) playerVehicleController = FindComponent<BicycleController>();
        bicycleAnimator = FindComponent<BicycleAnimator>();
        bicycleSuspension = FindComponent<SuspensionManager>();
        bicycleResetor = FindComponent<BicycleResetor>();
        break;
    case VehicleType::Gyroboard:
        aIVehicleController = GetComponentSafe<AIGyroboardController>(this);
        playerVehicleController = GetComponentSafe<PlayerGyroboardController>(this);
        break;
    case VehicleType::Skateboard:
        // A skateboard is driven by the same AI controller type as a gyroboard.
        aIVehicleController = GetComponentSafe<AIGyroboardController>(this);
        playerVehicleController = GetComponentSafe<PlayerSkateboardController>(this);
        skateboardAudio = GetComponentSafe<SkateboardAudio>(this);
        skateboardStuckManager = GetComponentSafe<SkateboardStuckManager>(this);
        break;
    case VehicleType::Unicycle:
        aIVehicleController = GetComponentSafe<AIUnicycleController>(this);
        playerVehicleController = GetComponentSafe<PlayerUnicycleController>(this);
        unicycleAnimatorHandler = GetComponentSafe<UnicycleAnimatorHandler>(this);
        break;
    default: break;
    }
    // Enter goes back to these values in modes that have none of their own, so they must be read
    // before it first changes the body.
    defaultMass = _rigidbody->Mass();
    defaultDrag = _rigidbody->Drag();
    defaultAngularDrag = _rigidbody->AngularDrag();
}

void StreetVehicleModesHelper::OnSpawn() {
    // A vehicle whose mode is already EmptyStanding at spawn gets its countdown here, without a
    // call to SetEmptyStanding.
    if (mode == StreetVehicleMode::EmptyStanding) emptyStandingTimer.Run(StandingSeconds);
}

void StreetVehicleModesHelper::OnUpdate(float) {
    if (emptyStandingTimer.Done()) SetFreeState();
}

void StreetVehicleModesHelper::Enter(StreetVehicleMode value) {
    mode = value;
    // Cancels a pending switch to the free state, which would otherwise hit a rider who mounted
    // within the second. SetEmptyStanding therefore has to start the timer after Enter, not
    // before.
    emptyStandingTimer.Stop();
    const bool isPlayer = mode == StreetVehicleMode::Player, isFree = mode == StreetVehicleMode::Free;
    const bool isRidden = isPlayer || mode == StreetVehicleMode::AI;
    for (const auto& hub : wheelHubs)
        if (hub) hub->Sceneling()->SetActive(isPlayer);
    // One of the two collider sets is active at a time. An AI rider uses the playerStateColliders
    // as well.
    defaultColliders->SetActive(!isRidden);
    playerStateColliders->SetActive(isRidden);
    // Mode, hubs and colliders have changed by now whatever the flag says. Just mass and the two
    // drags depend on it.
    if (!ModifyRigidbodyProperties) return;
    // The free state has drags of its own but the default mass. AI and EmptyStanding take all
    // three defaults.
    _rigidbody->SetMass(isPlayer ? playerStateMass : defaultMass);
    _rigidbody->SetDrag(isPlayer ? playerStateDrag : isFree ? freeStateDrag : defaultDrag);
    _rigidbody->SetAngularDrag(isPlayer ? playerStateAngularDrag : isFree ? freeStateAngularDrag : defaultAngularDrag);
}

// Needs the mode that Enter has stored. Parts that OnInitialize did not look up for this vehicle
// type are null and skipped.
void StreetVehicleModesHelper::EnableControllers() {
    if (aIVehicleController) aIVehicleController->SetEnabled(mode == StreetVehicleMode::AI);
    for (const auto& part : {playerVehicleController, skateboardAudio, skateboardStuckManager})
        if (part) part->SetEnabled(mode == StreetVehicleMode::Player);
}

void StreetVehicleModesHelper::StandUpright() {
    const auto self = Sceneling();
    // Clears pitch and roll and keeps the heading. The rotation is written only if the up vector
    // is off by more than a thousandth, which is a tilt of about 0.06 degrees.
    if (Distance(self->Up(), engine::Vector3::Up) > 1e-3f) self->SetEulerAngles({0, self->EulerAngles().y, 0});
}

// OnInitialize looks these two parts up for a bicycle alone, so SetAIState can call this for every
// vehicle type without asking.
void StreetVehicleModesHelper::ResetBicycle() {
    if (bicycleSuspension) bicycleSuspension->SetEnabled(true);
    if (bicycleResetor) bicycleResetor->ResetPositions();
}

void StreetVehicleModesHelper::RestCompanions() {
    // The exchange empties the member at once, so a second call finds no cyclist and leaves the
    // bicycle as it is.
    if (const auto cyclist = std::exchange(cyclistAnimController, {})) {
        cyclist->SetEnabled(false); // forgotten, or this bicycle would stop him pedalling on the next one
        ResetBicycle();
    }
    if (bicycleAnimator) {
        bicycleAnimator->SetSpeed(0, 0);
        bicycleAnimator->UpdateRotateObjects(false);
    }
    if (unicycleAnimatorHandler) unicycleAnimatorHandler->SetUnicycleState(UnicycleState::EmptyIdleState);
}

void StreetVehicleModesHelper::SetFreeState() {
    Enter(StreetVehicleMode::Free);
    _rigidbody->SetFrozen(Freeze::Nothing);
    EnableControllers();
    RestCompanions();
}

void StreetVehicleModesHelper::SetEmptyStanding() {
    Enter(StreetVehicleMode::EmptyStanding);
    emptyStandingTimer.Run(StandingSeconds);
    StandUpright();
    // A bicycle keeps the freeze of the mode before: RotationZ after the player, position and tilt
    // after AI.
    if (vehicleType != VehicleType::Bicycle) _rigidbody->SetFrozen(FreezeTilt);
    EnableControllers();
    RestCompanions();
}

void StreetVehicleModesHelper::SetPlayerState() {
    Enter(StreetVehicleMode::Player);
    // A bicycle may pitch and yaw but not roll, a skateboard may not rotate by physics at all, and
    // the others may only yaw.
    _rigidbody->SetFrozen(vehicleType == VehicleType::Bicycle      ? Freeze::RotationZ
                          : vehicleType == VehicleType::Skateboard ? Freeze::Rotation
                                                                   : FreezeTilt);
    if (vehicle->bicycleController) {
        // The driver must already be assigned when this runs, because his animation script is
        // reached through him and used right away.
        cyclistAnimController = vehicle->GetCurrentDriver()->Owner()->GetAgentComponent<CyclistAnimController>();
        cyclistAnimController->CurrentBicycleController = vehicle->bicycleController;
        cyclistAnimController->SetEnabled(true);
        ResetBicycle();
    }
    // A jointed bicycle turns its wheels by physics, the other kind by its spinners.
    if (bicycleAnimator) bicycleAnimator->UpdateRotateObjects(!vehicle->bicycleController);
    EnableControllers();
}

void StreetVehicleModesHelper::SetAIState() {
    Enter(StreetVehicleMode::AI);
    StandUpright();
    // With its position frozen the body is not pushed along by forces. Yaw is the only motion
    // physics may still give it.
    _rigidbody->SetFrozen(Freeze::Position | FreezeTilt);
    EnableControllers();
    ResetBicycle();
    if (bicycleAnimator) bicycleAnimator->UpdateRotateObjects(true);
}

}
