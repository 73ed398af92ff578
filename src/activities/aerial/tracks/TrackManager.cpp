/*
 * Runs the attempts on one course, from StartTrack() to the finish or EndAttempt(). Triggers know
 * a car by its tagged collider: checkpoints report to the track, fall volumes send the Respawn
 * message and pass triggers call RespawnCar() directly. A taken checkpoint starts a short delayed
 * check, which plays a sound or, once all are taken, halts the car and starts the finish shot.
 * PlayersCar is the state they share: while it is empty, checkpoints and respawns do nothing.
 * Initialize() has to come first, as it collects the parts that the other methods use.
 */
#include "activities/aerial/tracks/TrackManager.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/AirTracksGlobalSettings.h"
#include "activities/aerial/tracks/AirTracksGameManager.h"
#include "activities/aerial/tracks/MovingPlatform.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/population/SpawnPoint.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/vehicles/traffic/VehicleStuckManager.h"

namespace App::AirTracks {

using engine::Collider, engine::Payload, engine::Ref;

// Only a collider with the HandleTrigger tag stands for its car. Other parts of the car give null,
// so they set nothing off when they enter a trigger.
Ref<VehicleComponents> CarOf(const Ref<Collider>& collider) {
    const auto object = collider->Sceneling();
    return object->Tag() == Tags::HandleTrigger ? object->FindInParents<VehicleComponents>() : nullptr;
}

// False for null, for an empty car and for a driver who is not the player.
bool IsDrivenByPlayer(const Ref<VehicleComponents>& car) {
    return car && car->driver && car->driver->FindComponent<PlayerAgent>();
}

// A checkpoint that is taken stays so until Reset(), which also brings it back into view for the
// next attempt.
class CheckPoint final : public engine::Component {
    ENGINE_TYPE(CheckPoint)
public:
    void Reset(const Ref<TrackManager>& track) {
        trackManager = track;
        // A hiding still due from the last attempt would otherwise switch the checkpoint off in
        // the new one.
        m_Clear.Cancel();
        Taken = IsNextToTake = false;
        Sceneling()->SetActive(true);
        for (const auto& glow : defaultParticles) SetEmission(*glow, true);
    }

    void TakeCheckpoint() {
        constexpr float EffectSeconds = 1.5f;
        Taken = true; // until the next attempt
        for (const auto& glow : defaultParticles) SetEmission(*glow, false);
        takeParticles->Play();
        // The track counts this checkpoint and marks the following one. Then the respawn point
        // moves on if this checkpoint names one; otherwise the former stays in force.
        trackManager->TakeCheckpoint();
        if (changeRespawnPoint) trackManager->CurrentRespawnPoint = changeRespawnPoint;
        IsNextToTake = false;
        // Hidden only after 1.5 seconds, so that the effect can be seen. Taken keeps the trigger
        // from acting in the meantime.
        m_Clear = CallLater(EffectSeconds, [this] { Sceneling()->SetActive(false); });
    }

    bool Taken = false, IsNextToTake = false;
    Ref<RespawnPoint> changeRespawnPoint; ///< may be missing

private:
    void OnTriggerEnter(const Ref<Collider>& other) override {
        // Between attempts PlayersCar is empty, so a car that rolls through takes nothing.
        if (Taken || !trackManager || !trackManager->PlayersCar || !CarOf(other)) return;
        if (!IsNextToTake) trackManager->RespawnCar();
        TakeCheckpoint();
    }

    Ref<TrackManager> trackManager;
    Ref<engine::Particles> takeParticles;
    engine::List<Ref<engine::Particles>> defaultParticles;
    engine::CallHandle m_Clear;
};

/// Behind a checkpoint: sends back a car that went past it.
class CheckpointPassTrigger final : public engine::Component {
    ENGINE_TYPE(CheckpointPassTrigger)
    void OnTriggerEnter(const Ref<Collider>& other) override {
        // Sends back the very car that went past, which need not be the player's.
        if (const auto car = CarOf(other); car && !controlledCheckpoint->Taken)
            Sceneling()->FindInParents<TrackManager>()->RespawnCar(car);
    }

    Ref<CheckPoint> controlledCheckpoint;
};

/// Below a course: sends back the player's car.
class FallTrigger final : public engine::Component {
    ENGINE_TYPE(FallTrigger)
    void OnObjectCreated() override {
        assignedTrack = Sceneling()->FindInParents<TrackManager>();
        // One fall is one respawn, however many volumes hold the car.
        ServiceLocator::SubscribeMessage(MessageID::AirTracks::Respawn, this,
                                         [this](const Payload&, const Payload&) { respawnTimer.Stop(); });
    }
    void OnTriggerStay(const Ref<Collider>& other) override {
        if (!IsDrivenByPlayer(CarOf(other))) return;
        if (!assignedTrack) return engine::Log::Error("This fall trigger is not child of TracksManager!");
        // This is called again and again while the car is inside. The test keeps those calls from
        // restarting the 0.1 seconds, and a car that is still inside after a respawn starts them
        // anew.
        if (!respawnTimer.Running()) respawnTimer.Run(0.1f);
    }
    void OnFrame(float) override {
        // The message also reaches this trigger's own handler, which stops the timer, so the next
        // frame does not send it again.
        if (respawnTimer.Done()) ServiceLocator::SendMessage(MessageID::AirTracks::Respawn, this);
    }

    DurationTimer respawnTimer;
    Ref<TrackManager> assignedTrack;
};

// Plays the shot at the end of a course and then reports the result. The active state of
// finish3DText also serves as the mark that a shot is under way.
class Finish final : public engine::Component {
    ENGINE_TYPE(Finish)
public:
    void PlayFinishAnimation(const Ref<engine::Sceneling>& car) {
        Sceneling()->SetPosition(car->Position()); // fast cars have gone on far behind the last checkpoint
        cameraAnimation->LookAtTarget = car;
        cameraAnimation->Play();
        finish3DText->SetActive(true);
    }
    /// Without the result.
    void Cancel() {
        // With the text off, an end of the camera move that still arrives reports no result.
        finish3DText->SetActive(false);
        cameraAnimation->Stop();
    }

private:
    /// At the end of the camera move.
    void ShowFinishDialog() {
        if (!finish3DText->IsActiveSelf()) return;
        // Turned off before the messages go out, so a second call ends at the test above.
        finish3DText->SetActive(false);
        ServiceLocator::SendMessage(MessageID::AirTracks::TrackFinished, this);
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::FinishTracksInAirTracks);
    }

    Ref<CameraAnimationBase> cameraAnimation;
    Ref<engine::Sceneling> finish3DText; ///< reveals itself when it is activated
};

void RespawnPoint::PlayRespawnParticles() {
    if (RespawnParticles) RespawnParticles->Play();
}

void StartTrigger::OnTriggerEnter(const Ref<Collider>& other) {
    // The car is tested first, so other objects do not use up the trigger.
    if (CarOf(other) && !std::exchange(used, true))
        ServiceLocator::SendMessage(MessageID::AirTracks::StartCountingTime, this);
}

// Expects the course at its original place, because its height and the start poses of its
// platforms are read here.
void TrackManager::Initialize(const Ref<AirTracksGameManager>& gameManager) {
    GameManager = gameManager;
    // The order in which the checkpoints are found is the order of the run: index 0 comes first,
    // and TakenCheckpointsCount is the index of the next one.
    checkPoints = GetComponentsInChildrenSafe<CheckPoint>(Sceneling());
    movingPlatforms = GetComponentsInChildrenSafe<MovingPlatform>(Sceneling());
    TrackPreviewAnimation = FindInChildren<CameraRotateAround>(true);
    TrackSpawnPoint = FindInChildren<SpawnPoint>();
    FinishAnimation = FindInChildren<Finish>();
    for (const auto& platform : movingPlatforms) platform->Initialize(this);
    trackRenderers = GetComponentsInChildrenSafe<engine::Renderer>(Sceneling());
    // Renderers that are off now are dropped from the list, or SetTrackEnabled(true) would show
    // them. The same goes for the audio sources below.
    trackRenderers.RemoveAll([](const auto& renderer) { return !renderer->IsEnabled(); });
    trackAudioSources = GetComponentsInChildrenSafe<engine::AudioSource>(Sceneling());
    trackAudioSources.RemoveAll([](const auto& source) { return !source->IsEnabled(); });
    initYpos = Sceneling()->Position().y;
    m_Fences = GetComponentsInChildrenSafe<Collider>(Sceneling());
    m_Fences.RemoveAll([](const auto& collider) { return collider->Sceneling()->Tag() != Tags::NotClimb; });

    const auto settings = SettingsManager::AirTracksGlobalSettings();
    // The course sounds are made after the audio sources were listed, so SetTrackEnabled() does
    // not switch them.
    checkpointSound = CreateCourseSound(*this, settings->checkpointClip);
    respawnSound = CreateCourseSound(*this, settings->respawnClip);
    areYouReadySound = CreateCourseSound(*this, settings->areYouReadyClip);
    letsGoSound = CreateCourseSound(*this, settings->letsGoClip);
    endSound = CreateCourseSound(*this, settings->endClip);
    for (const auto& clip : settings->successSounds) successSounds.Add(CreateCourseSound(*this, clip));

    const auto points = GetComponentsInChildrenSafe<RespawnPoint>(Sceneling());
    // Links the points in the order found: with A, B and C, A leads to B and B to C.
    // TrySkipRespawnPoint() follows these links.
    for (size_t i = 1; i < points.size(); ++i) points[i - 1]->NextRespawnPoint = points[i];
    CurrentRespawnPoint = initRespawnPoint = points.IsEmpty() ? nullptr : points[0];

    ServiceLocator::SubscribeMessage(MessageID::AirTracks::Respawn, this, [this](const Payload&, const Payload&) {
        // Each course hears the message, but only the chosen one may move its car.
        if (IsActiveTrack()) RespawnCar();
    });
    ServiceLocator::SubscribeMessage(MessageID::AirTracks::StartCountingTime, this,
                                     [this](const Payload&, const Payload&) {
                                         if (IsActiveTrack()) PlayLetsGoSound();
                                     });
}

bool TrackManager::IsActiveTrack() const { return GameManager->CurrentTrack().Get() == this; }

void TrackManager::StartTrack(const Ref<VehicleComponents>& car) {
    PlayersCar = car;
    SetFenced(false);
    CurrentRespawnPoint = initRespawnPoint;
    TakenCheckpointsCount = 0;
    for (const auto& checkpoint : checkPoints) checkpoint->Reset(this);
    // Marked after the loop, since Reset() clears the mark. A course needs at least one
    // checkpoint.
    checkPoints[0]->IsNextToTake = true;
    ServiceLocator::SendMessage(MessageID::AirTracks::ShowAirTracksView, this);
    PlayAreYouReadySound();
}

// The fences stand between attempts and are down during one.
void TrackManager::SetFenced(bool isFenced) {
    for (const auto& fence : m_Fences) fence->SetEnabled(isFenced);
}

void TrackManager::EndAttempt() {
    PlayersCar = {};
    SetFenced(true);
    // The delayed check has to go together with the car, because CheckFinish() uses PlayersCar
    // without testing it.
    m_FinishCheck.Cancel();
    FinishAnimation->Cancel();
    for (const auto& checkpoint : checkPoints) checkpoint->Reset(this);
}

void TrackManager::TakeCheckpoint() {
    // The raised count is the index of the next checkpoint. With three of them, the first one
    // taken marks index 1, and the third gives 3, which is past the end, so none is marked.
    if (++TakenCheckpointsCount < checkPoints.Count()) checkPoints[size_t(TakenCheckpointsCount)]->IsNextToTake = true;
    PlayCheckpointSound();
    m_FinishCheck.Cancel(); // two checkpoints in one moment must not finish twice
    m_FinishCheck = CallLater(0.5f, [this] { CheckFinish(); });
    // Puts the count of failed tries back to zero, so the offer of a skip starts over.
    GameManager->OnCheckpointTaken();
}

void TrackManager::CheckFinish() {
    constexpr float RollOutSpeed = 5; // metres per second
    constexpr float GetOutTime = 3;   // seconds
    if (!AreAllTaken()) return PlaySuccessSound();
    const auto body = PlayersCar->Rigidbody();
    // Keeps the direction and cuts only the speed: 40 becomes 5, while a car at 3 stays at 3.
    if (body->Velocity().Length() > RollOutSpeed) body->SetVelocity(body->Velocity().Unit() * RollOutSpeed);
    if (PlayersCar->vehicleStuckManager) PlayersCar->vehicleStuckManager->MarkSleeping();
    if (const auto driver = PlayersCar->GetCurrentDriver()) driver->Stop();
    PlayersCar->FindComponent<CarController>()->Paralyse(GetOutTime); // he still holds the gas, with the door open
    // Until the next run: getting back in would restart the course in the middle of its finish shot.
    ServiceLocator::Get<GameplayDirector>()->Player()->PlayerController()->controlled = false;
    GameManager->OnCourseFinished();
    FinishAnimation->PlayFinishAnimation(PlayersCar->Sceneling());
    PlayEndSound();
}

// Puts a car on the current respawn point, the player's car when none is given. Without a running
// attempt or a respawn point it does nothing.
void TrackManager::RespawnCar(Ref<VehicleComponents> car) {
    if (!PlayersCar || !CurrentRespawnPoint) return;
    if (!car) car = PlayersCar;
    const auto point = CurrentRespawnPoint->Sceneling();
    car->Sceneling()->SetPose(point->Position(), point->Rotation());
    // Without this the car would leave the point with the speed of its fall.
    car->ResetVelocity();
    GameManager->RepairCar(*car);
    GameManager->OnRespawn();
    // The car meets the platforms again as they were at the start, not halfway through a tour.
    ResetMovingPlatforms();
    CurrentRespawnPoint->PlayRespawnParticles();
    PlayRespawnSound();
    if (IsDrivenByPlayer(car)) car->SetPlayerControlled(true);
}

// Takes the open checkpoints in order until one leads to the next respawn point. If A is current
// and B is next, a checkpoint without a point and the one after it that names B are both taken,
// and the loop ends. The car itself is not moved here.
void TrackManager::TrySkipRespawnPoint() {
    // Looked up before the loop, because TakeCheckpoint() changes CurrentRespawnPoint. At the last
    // point there is no next one, and nothing is skipped.
    const auto next = CurrentRespawnPoint ? CurrentRespawnPoint->NextRespawnPoint : nullptr;
    if (!next) return;
    for (const auto& checkpoint : checkPoints) {
        if (checkpoint->Taken) continue;
        checkpoint->TakeCheckpoint();
        if (checkpoint->changeRespawnPoint == next) return;
    }
}

void TrackManager::SetTrackEnabled(bool isEnabled) {
    constexpr float ParkingStep = -40000; // metres for each course
    for (const auto& renderer : trackRenderers) renderer->SetEnabled(isEnabled);
    for (const auto& source : trackAudioSources) source->SetEnabled(isEnabled);
    const engine::Vector3 place = Sceneling()->Position();
    // Only the height changes. The track's index sets the parking height, so parked courses stay
    // apart: index 2 goes to -80000 and index 3 to -120000.
    Sceneling()->SetPosition(
        {place.x, isEnabled ? initYpos : ParkingStep * float(GameManager->GetTrackID(this)), place.z});
    // Comes after the move, because the platforms return to world poses that were read at the
    // original height.
    if (isEnabled) ResetMovingPlatforms();
}

void TrackManager::ResetMovingPlatforms() {
    for (const auto& platform : movingPlatforms) platform->ResetTransformations();
}

void TrackManager::PlayAreYouReadySound() { areYouReadySound->Play(); }
void TrackManager::PlayRespawnSound() { respawnSound->Play(); }
void TrackManager::PlayCheckpointSound() { checkpointSound->Play(); }
void TrackManager::PlayLetsGoSound() { letsGoSound->Play(); }
void TrackManager::PlayEndSound() { endSound->Play(); }
void TrackManager::PlaySuccessSound() {
    // Picks one of the sounds at random; an empty list stays silent.
    if (!successSounds.IsEmpty()) successSounds[size_t(engine::Random::Range(0, successSounds.Count()))]->Play();
}

}

// Taken and IsNextToTake are not listed, as they belong to an attempt and are set by Reset() and
// the track.
ENGINE_DESCRIBE(App::AirTracks::CheckPoint) {
    ENGINE_FIELD(changeRespawnPoint);
    ENGINE_FIELD(takeParticles);
    ENGINE_FIELD(defaultParticles);
}
ENGINE_DESCRIBE(App::AirTracks::CheckpointPassTrigger) { ENGINE_FIELD(controlledCheckpoint); }
ENGINE_DESCRIBE(App::AirTracks::FallTrigger) {}
ENGINE_DESCRIBE(App::AirTracks::StartTrigger) {}
ENGINE_DESCRIBE(App::AirTracks::RespawnPoint) {
    ENGINE_FIELD(RespawnParticles);
    type.Operation("PlayRespawnParticles", &RespawnPoint::PlayRespawnParticles);
}
ENGINE_DESCRIBE(App::AirTracks::Finish) {
    ENGINE_FIELD(cameraAnimation);
    ENGINE_FIELD(finish3DText);
    // Published by name, so that the end of the camera move can reach this private method.
    type.Operation("ShowFinishDialog", &Finish::ShowFinishDialog);
}
ENGINE_DESCRIBE(App::AirTracks::TrackManager) {
    ENGINE_FIELD(TrackNameTextID);
    ENGINE_FIELD(IsMonsterTruckTrack);
    ENGINE_FIELD(MoneyReward);
    ENGINE_FIELD(ExperienceReward);
    type.Operation("PlayAreYouReadySound", &TrackManager::PlayAreYouReadySound);
    type.Operation("PlayRespawnSound", &TrackManager::PlayRespawnSound);
    type.Operation("PlayCheckpointSound", &TrackManager::PlayCheckpointSound);
    type.Operation("PlayLetsGoSound", &TrackManager::PlayLetsGoSound);
    type.Operation("PlayEndSound", &TrackManager::PlayEndSound);
    type.Operation("PlaySuccessSound", &TrackManager::PlaySuccessSound);
}
