#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/cars/CarAudio.h"

namespace engine {
class Animator;
class Particles;
}

namespace App {

class CameraPositionRotator;
class ContainerDetectorController;
class ContainerParameters;
class GarbageTruckDispatching;
class VehicleModesHandler;

/// The sounds of a garbage truck; each may be missing.
class GarbageAudioController final : public CarSounds {
    ENGINE_TYPE(GarbageAudioController)
public:
    engine::Ref<engine::AudioSource> recycle, pitchforkUp, pitchforkDown, cargoUp, cargoDown;
};

enum class MissionPiece : int32_t { Empty, Collecting, Landfill, Done };
enum class AnimationPitchforkPiece : int32_t { StartLift, Lifting, EndLift, PitchforkUp, PitchforkDown };
enum class AnimationCargoPiece : int32_t { CargoDown, CargoUp };

/// The machinery and the load of a garbage truck: the fork that lifts containers, and the body that tips.
class GarbageTruckManager final : public UpdatableVehicleComponent {
    ENGINE_TYPE(GarbageTruckManager)
public:
    void LiftDown();
    void LiftUp();
    /// Lifts the container at the fork, empties it and sets it down again.
    void Collect();
    void StartDump();
    void EndDump();
    void SetActualContainer(const engine::Ref<ContainerParameters>& container);
    void ResetCapacity() { AllCapacity = 0; }

    bool CanLift() const;
    bool CanPitchforkUp() const { return PitchforkIsDown && !CanLift() && canLiftContainer; }
    bool CanPitchforkDown() const { return !PitchforkIsDown && canLiftContainer; }
    bool CanDumpStart() const { return CargoIsDown; }
    bool CanDumpEnd() const { return !CargoIsDown; }
    bool IsFull() const { return AllCapacity == MaxContainerCapacity; }
    bool IsEmpty() const { return AllCapacity < 1; }
    /// Seconds that the body rose before it was told to come down.
    float DumpingTime() const;

    engine::Ref<engine::Sceneling> Front, Back; ///< at its nose and tail
    int MaxContainerCapacity = 0;               ///< set by the job
    int AllCapacity = 0;                        ///< containers collected for the job
    bool InLandfill = false;
    bool InFront = false; ///< it entered the landfill nose first
    bool PitchforkIsDown = false;
    bool CargoIsDown = true, CargoIsUp = false;
    bool InDumpsterArea = false;
    bool IsMissionCompletedWithThisCar = false;
    MissionPiece actualMissionPiece = MissionPiece::Empty;

private:
    using Sound = engine::Ref<engine::AudioSource> GarbageAudioController::*;

    void OnInitialize() override;
    void OnDespawn() override;
    void OnUpdate(float deltaTime) override;
    /// Sets a parameter and keeps the animator running for at least so many seconds.
    void Animate(engine::Name parameter, int state, float seconds);
    void StartPitchforkPhase(AnimationPitchforkPiece phase, float seconds);
    void EndPitchforkPhase();
    void EndCargoPhase();
    void SetDownContainer();
    void ThrowOffContainer();
    void EaseCamera(float deltaTime);
    void UnloadStep();
    void UnloadInLandfill();
    float LandfillDuration() const;
    float TrashInterval() const;
    void DropTrash() const;
    void SetEffects(bool isPlaying) const;
    void PlaySound(Sound sound) const;
    void StopSound(Sound sound) const;

    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::Sceneling> containerPosition; ///< on the fork
    engine::Held<engine::Blueprint> trashBlueprint;
    engine::Ref<engine::Sceneling> trashPosition;
    engine::List<engine::Ref<engine::Particles>> effects; ///< while it unloads

    engine::Ref<CameraPositionRotator> cameraPositionRotator; ///< may be missing, like the next and the sounds
    engine::Ref<GarbageTruckDispatching> garbageTruckDispathing;
    engine::Ref<GarbageAudioController> garbageAudioController;
    engine::Ref<ContainerDetectorController> containerDetector;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<ContainerParameters> liftedContainer;
    AnimationPitchforkPiece actualAnimationPitchforkPiece = AnimationPitchforkPiece::StartLift;
    AnimationCargoPiece actualAnimationCargoPiece = AnimationCargoPiece::CargoDown;
    DurationTimer animationPitchforkTimer, animationCargoTimer, animatorEnableTimer;
    DurationTimer pitchforkUpAudioTimer, pitchforkDownAudioTimer, cargoUpAudioTimer, cargoDownAudioTimer;
    DurationTimer checkerTimer;                                  ///< the next unloading step
    DurationTimer dumperTimer;                                   ///< the next piece of trash in a landfill
    int actualCapacity = 0;                                      ///< containers still to unload
    float defaultMaxVerticalAngle = 0, nextMaxVerticalAngle = 0; ///< degrees, of the camera
    double startDumpingTime = 0, endStartDumpingTime = 0;        ///< game time
    bool canLiftContainer = true;
    bool canDoAction = false;      ///< the camera's angle is easing
    bool pitchforkLifting = false; ///< the fork is down or on its way there
    bool cargoMovingDown = false;
    bool waitingForCollect = false; ///< a container is held until the body is down
    bool lifting = false;
};

}
