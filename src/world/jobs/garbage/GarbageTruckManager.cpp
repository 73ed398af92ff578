#include "world/jobs/garbage/GarbageTruckManager.h"
#include "engine/animation/Animator.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/jobs/garbage/GarbageSensors.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/jobs/garbage/GarbageTruckDispatching.h"
#include "world/player/camera/CameraPositionRotator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::GarbageAudioController) {
    ENGINE_FIELD(recycle);
    ENGINE_FIELD(pitchforkUp);
    ENGINE_FIELD(pitchforkDown);
    ENGINE_FIELD(cargoUp);
    ENGINE_FIELD(cargoDown);
}
ENGINE_DESCRIBE(App::GarbageTruckManager) {
    ENGINE_FIELD(animator);
    ENGINE_FIELD(containerPosition);
    ENGINE_FIELD(trashBlueprint);
    ENGINE_FIELD(trashPosition);
    ENGINE_FIELD(effects);
    ENGINE_FIELD(Front);
    ENGINE_FIELD(Back);
}

namespace App {

using engine::Ref;
using engine::Time;

void GarbageTruckManager::OnInitialize() {
    garbageTruckDispathing = FindComponent<GarbageTruckDispatching>();
    cameraPositionRotator = FindInChildren<CameraPositionRotator>();
    containerDetector = FindInChildren<ContainerDetectorController>();
    garbageAudioController = vehicle->carSounds.As<GarbageAudioController>();
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    animator->SetEnabled(false);
    if (cameraPositionRotator) defaultMaxVerticalAngle = cameraPositionRotator->maxVerticalAngle;
}

void GarbageTruckManager::OnDespawn() {
    if (const auto container = std::exchange(liftedContainer, {})) container->ResetToDefaultState();
    // Resets everything for the next spawn, whatever was moving.
    for (DurationTimer* timer :
         {&animationPitchforkTimer, &animationCargoTimer, &animatorEnableTimer, &checkerTimer, &dumperTimer})
        timer->Stop();
    canLiftContainer = CargoIsDown = true;
    PitchforkIsDown = CargoIsUp = InLandfill = InDumpsterArea = false;
    canDoAction = pitchforkLifting = cargoMovingDown = waitingForCollect = lifting = false;
    AllCapacity = actualCapacity = 0;
    SetActualContainer({});
    SetEffects(false);
    if (cameraPositionRotator) cameraPositionRotator->maxVerticalAngle = defaultMaxVerticalAngle;
    animator->Rebind();
    animator->Evaluate(0);
    animator->SetEnabled(false);
}

bool GarbageTruckManager::CanLift() const {
    return PitchforkIsDown && (liftedContainer || (containerDetector && containerDetector->ActualContainer));
}

float GarbageTruckManager::DumpingTime() const {
    return engine::Clamp(float(endStartDumpingTime - startDumpingTime), 0, GarbageSettings::DumpBackAnimationDelay);
}

void GarbageTruckManager::SetActualContainer(const Ref<ContainerParameters>& container) {
    if (containerDetector) containerDetector->ActualContainer = container;
}

void GarbageTruckManager::Animate(engine::Name parameter, int state, float seconds) {
    animator->SetEnabled(true);
    animator->SetInteger(parameter, state);
    seconds += GarbageSettings::MinDelayToDisableAnimator;
    if (!animatorEnableTimer.Running() || animatorEnableTimer.GetRemainingTime() <= seconds)
        animatorEnableTimer.Run(seconds);
}

void GarbageTruckManager::PlaySound(Sound sound) const {
    if (garbageAudioController && (*garbageAudioController).*sound) ((*garbageAudioController).*sound)->Play();
}

void GarbageTruckManager::StopSound(Sound sound) const {
    if (garbageAudioController && (*garbageAudioController).*sound) ((*garbageAudioController).*sound)->Stop();
}

void GarbageTruckManager::OnUpdate(float deltaTime) {
    if (CargoIsUp && liftedContainer && actualAnimationPitchforkPiece == AnimationPitchforkPiece::Lifting)
        ThrowOffContainer();
    if (canDoAction && cameraPositionRotator) EaseCamera(deltaTime);
    const auto hasEnded = [](DurationTimer& timer) {
        const bool isDone = timer.Done();
        if (isDone) timer.Stop();
        return isDone;
    };
    if (hasEnded(animatorEnableTimer)) animator->SetEnabled(false);
    if (hasEnded(animationCargoTimer)) EndCargoPhase();
    if (hasEnded(animationPitchforkTimer)) EndPitchforkPhase();
    if (hasEnded(dumperTimer)) UnloadInLandfill();
    if (hasEnded(checkerTimer)) UnloadStep();
    if (hasEnded(pitchforkUpAudioTimer)) StopSound(&GarbageAudioController::pitchforkUp);
    if (hasEnded(pitchforkDownAudioTimer)) StopSound(&GarbageAudioController::pitchforkDown);
    if (hasEnded(cargoUpAudioTimer)) StopSound(&GarbageAudioController::cargoUp);
    if (hasEnded(cargoDownAudioTimer)) StopSound(&GarbageAudioController::cargoDown);
}

void GarbageTruckManager::EaseCamera(float deltaTime) {
    float& angle = cameraPositionRotator->maxVerticalAngle;
    canDoAction = PitchforkIsDown ? nextMaxVerticalAngle > angle : nextMaxVerticalAngle < angle;
    angle = canDoAction ? engine::Lerp(angle, nextMaxVerticalAngle, GarbageSettings::VerticalChangeSpeed * deltaTime)
                        : nextMaxVerticalAngle;
}

// --- The fork

void GarbageTruckManager::StartPitchforkPhase(AnimationPitchforkPiece phase, float seconds) {
    actualAnimationPitchforkPiece = phase;
    animationPitchforkTimer.Run(seconds);
}

void GarbageTruckManager::LiftDown() {
    if (std::exchange(pitchforkLifting, true)) return;
    Animate(GarbageSettings::PitchforkStateName, GarbageSettings::DownStateValue, GarbageSettings::DownAnimationDelay);
    PlaySound(&GarbageAudioController::pitchforkDown);
    pitchforkDownAudioTimer.Run(GarbageSettings::DownAnimationDelay);
    nextMaxVerticalAngle = GarbageSettings::MaxVerticalAngle;
    actualAnimationPitchforkPiece = AnimationPitchforkPiece::PitchforkDown;
    if (vehicleModesHandler->Mode() == VehicleMode::Player)
        animationPitchforkTimer.Run(GarbageSettings::DownAnimationDelay);
    else if (vehicleModesHandler->Mode() == VehicleMode::AI)
        PitchforkIsDown = true;
}

void GarbageTruckManager::LiftUp() {
    if (!std::exchange(pitchforkLifting, false)) return;
    canLiftContainer = true;
    Animate(GarbageSettings::PitchforkStateName, GarbageSettings::UpStateValue, GarbageSettings::UpAnimationDelay);
    PlaySound(&GarbageAudioController::pitchforkUp);
    pitchforkUpAudioTimer.Run(GarbageSettings::UpAnimationDelay);
    nextMaxVerticalAngle = defaultMaxVerticalAngle;
    actualAnimationPitchforkPiece = AnimationPitchforkPiece::PitchforkUp;
    if (vehicleModesHandler->Mode() == VehicleMode::Player)
        animationPitchforkTimer.Run(GarbageSettings::UpAnimationDelay);
    else
        PitchforkIsDown = false;
}

void GarbageTruckManager::Collect() {
    if (!containerDetector || !canLiftContainer) return;
    if (!liftedContainer) liftedContainer = containerDetector->ActualContainer;
    if (!liftedContainer) return;
    canLiftContainer = false;
    lifting = true;
    liftedContainer->StartLift(containerPosition);
    liftedContainer->DeactivateColliders(false);
    Animate(GarbageSettings::PitchforkStateName, GarbageSettings::LiftStateValue,
            GarbageSettings::LiftAnimationDelay + GarbageSettings::LiftingDelay +
                GarbageSettings::EndLiftAnimationDelay);
    PlaySound(&GarbageAudioController::pitchforkUp);
    StartPitchforkPhase(AnimationPitchforkPiece::StartLift, GarbageSettings::LiftAnimationDelay);
}

void GarbageTruckManager::EndPitchforkPhase() {
    switch (actualAnimationPitchforkPiece) {
    case AnimationPitchforkPiece::StartLift:
        if (liftedContainer && liftedContainer->IsFull && !liftedContainer->PhysicActivated)
            PlaySound(&GarbageAudioController::recycle);
        StartPitchforkPhase(AnimationPitchforkPiece::Lifting, GarbageSettings::LiftingDelay);
        break;
    case AnimationPitchforkPiece::Lifting:
        Animate(GarbageSettings::PitchforkStateName, GarbageSettings::EndLiftStateValue,
                GarbageSettings::EndLiftAnimationDelay);
        PlaySound(&GarbageAudioController::pitchforkDown);
        StartPitchforkPhase(AnimationPitchforkPiece::EndLift, GarbageSettings::EndLiftAnimationDelay);
        break;
    case AnimationPitchforkPiece::EndLift:
        canLiftContainer = true;
        lifting = false;
        StopSound(&GarbageAudioController::pitchforkDown);
        StopSound(&GarbageAudioController::pitchforkUp);
        if (!liftedContainer) break;
        if (!CargoIsDown) {
            liftedContainer->SetAsCollected();
            break;
        }
        SetDownContainer();
        liftedContainer = {};
        waitingForCollect = false;
        break;
    case AnimationPitchforkPiece::PitchforkUp:
    case AnimationPitchforkPiece::PitchforkDown:
        PitchforkIsDown = actualAnimationPitchforkPiece == AnimationPitchforkPiece::PitchforkDown;
        canDoAction = true;
        break;
    }
}

void GarbageTruckManager::SetDownContainer() {
    liftedContainer->EndLif(false, false);
    if (liftedContainer->IsFull && !liftedContainer->PhysicActivated && liftedContainer->Collect())
        AllCapacity = std::min(AllCapacity + 1, MaxContainerCapacity);
    SetActualContainer({}); // it left the trigger without an exit event, and enters again if it is still there
}

void GarbageTruckManager::ThrowOffContainer() {
    const auto container = std::exchange(liftedContainer, {});
    container->EndLif(false, false);
    container->DeactivateMissionDumpster();
    container->ActivatePhysic();
    StopSound(&GarbageAudioController::recycle);
    SetActualContainer({});
    waitingForCollect = false;
}

// --- The tipping body

void GarbageTruckManager::StartDump() {
    Animate(GarbageSettings::CargoStateName, GarbageSettings::CargoUpStateValue, GarbageSettings::DumpAnimationDelay);
    PlaySound(&GarbageAudioController::cargoUp);
    animationCargoTimer.Run(GarbageSettings::DumpAnimationDelay);
    cargoUpAudioTimer.Run(GarbageSettings::DumpAnimationDelay);
    checkerTimer.Run(GarbageSettings::DumpingDelay);
    startDumpingTime = Time::Now();
    actualAnimationCargoPiece = AnimationCargoPiece::CargoUp;
    actualCapacity = AllCapacity;
    CargoIsDown = CargoIsUp = false;
    if (containerDetector && containerDetector->ActualContainer && !liftedContainer) {
        liftedContainer = containerDetector->ActualContainer;
        liftedContainer->DeactivateEmmiters();
        liftedContainer->DeactivateColliders(false);
        liftedContainer->SetParent(containerPosition);
    }
    if (liftedContainer) waitingForCollect = true;
}

void GarbageTruckManager::EndDump() {
    if (std::exchange(cargoMovingDown, true)) return;
    CargoIsUp = false;
    endStartDumpingTime = Time::Now();
    Animate(GarbageSettings::CargoStateName, GarbageSettings::CargoDownStateValue,
            GarbageSettings::DumpBackAnimationDelay);
    animationCargoTimer.Run(DumpingTime());
    PlaySound(&GarbageAudioController::cargoDown);
    cargoDownAudioTimer.Run(DumpingTime());
    checkerTimer.Stop();
    actualAnimationCargoPiece = AnimationCargoPiece::CargoDown;
    SetEffects(false);
}

void GarbageTruckManager::EndCargoPhase() {
    CargoIsUp = actualAnimationCargoPiece == AnimationCargoPiece::CargoUp;
    if (CargoIsUp) return;
    if (waitingForCollect && liftedContainer && !lifting) {
        if (liftedContainer->Collected) SetDownContainer();
        if (liftedContainer->InMission) liftedContainer->SetAsMissionDumpster();
        std::exchange(liftedContainer, {})->ResetParent();
        waitingForCollect = false;
    }
    cargoMovingDown = false;
    CargoIsDown = true;
    if (!containerDetector) return;
    // Makes its trigger detect its contents again
    SetActualContainer({});
    containerDetector->SetActive(false);
    containerDetector->SetActive(true);
}

// --- Unloading

float GarbageTruckManager::LandfillDuration() const {
    return InFront ? GarbageSettings::DumpingDurationInFront : GarbageSettings::DumpingDuration;
}

float GarbageTruckManager::TrashInterval() const {
    const int pieces = MaxContainerCapacity * GarbageSettings::TrashMultiplier * GarbageSettings::TrashDumpMultiplier;
    return GarbageSettings::DumpingDuration / float(std::max(pieces, 1));
}

void GarbageTruckManager::DropTrash() const {
    constexpr float Scatter = 0.5f; // metres, so that pieces of one step do not overlap
    if (trashBlueprint && trashPosition)
        trashBlueprint->Instantiate(trashPosition->Position() + engine::Random::InsideUnitSphere() * Scatter, {});
}

void GarbageTruckManager::SetEffects(bool isPlaying) const {
    for (const auto& effect : effects)
        if (effect) isPlaying ? effect->Play() : effect->Stop();
}

void GarbageTruckManager::UnloadStep() {
    const auto indicator = GarbageCapacity::Instance();
    if (actualCapacity >= 1) {
        if (!IsEmpty()) SetEffects(true);
        if (InLandfill) {
            dumperTimer.Run(TrashInterval());
            startDumpingTime = Time::Now();
            return indicator->Dump(LandfillDuration());
        }
        for (int i = 0; i < GarbageSettings::TrashMultiplier; ++i) DropTrash();
    }
    indicator->Activate();
    if (InLandfill) {
        indicator->SetValue(0, 2, false);
        if (IsFull()) actualMissionPiece = MissionPiece::Done;
        AllCapacity = 0;
    } else {
        --actualCapacity;
        AllCapacity = std::max(AllCapacity - 1, 0);
    }
    if (actualCapacity < 1)
        SetEffects(false);
    else
        checkerTimer.Run(GarbageSettings::ToDrainOneDumpsterDelay);
}

void GarbageTruckManager::UnloadInLandfill() {
    DropTrash();
    if (Time::Now() < startDumpingTime + LandfillDuration()) return dumperTimer.Run(TrashInterval());
    actualCapacity = 0;
    if (IsFull() && !InFront)
        actualMissionPiece = MissionPiece::Done;
    else if (IsFull() && garbageTruckDispathing)
        garbageTruckDispathing->MissionFailedInTruck();
    AllCapacity = 0;
    GarbageCapacity::Instance()->ResetSlider();
    SetEffects(false);
}

}
