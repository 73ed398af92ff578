/*
 * Holds the state of the air-tracks minigame and changes it in answer to messages from the
 * screens. The player alternates between two conditions: frozen at his starting place while a
 * course is chosen, and released for an attempt. OnTrackSelected leads into the attempt, entering
 * the car starts the track, and ReturnToMenu ends it and freezes him again. The camera and
 * position values for this are recorded once in OnInitialize. While m_IsOnGrid is set, OnFrame
 * brings a player on foot back if he strays.
 */
#include "activities/aerial/tracks/AirTracksGameManager.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/saves/AerialCourseSaves.h"
#include "activities/aerial/tracks/SpawnController.h"
#include "activities/aerial/tracks/TrackManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/ActivityContexts.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnchor.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App::AirTracks {

using engine::Payload, engine::Ref;
using Messages = MessageID::AirTracks;

constexpr float CourseViewDistance = 5000; ///< metres

/// Asks whether to go back to the list of courses.
class BackToSelectionTriggerZone final : public ActionInteractiveZoneBase {
    ENGINE_TYPE(BackToSelectionTriggerZone)
    void OnExecuteAction() override {
        constexpr int QuestionTextID = 11402;
        yesNoContext = std::make_shared<YesNoViewContext>();
        // Only a yes sends BackClicked; with another answer the zone does nothing.
        yesNoContext->OnViewResult.Add(this, [this](const Ref<YesNoViewContext>& answered) {
            if (answered->Result == DialogResult::Yes) ServiceLocator::SendMessage(Messages::BackClicked, this);
        });
        yesNoContext->SetMessage(QuestionTextID);
        // The active view is read before the dialog opens, so closing the dialog leads back to the
        // view the player was in.
        yesNoContext->SetShowViewAfterClosing(ServiceLocator::Get<ViewsManager>()->GetActiveView(), false);
        ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, yesNoContext);
    }

    std::shared_ptr<YesNoViewContext> yesNoContext;
};

// The order matters. The camera's distances and the player's position are recorded before
// FreezePlayer, which uses the recorded values and changes the camera's far distance. The tracks
// are found and initialized before the saved results are loaded into them at the end.
void AirTracksGameManager::OnInitialize() {
    cameraController = ServiceLocator::Get<ThirdPersonCamera>();
    spawnController = FindInChildren<SpawnController>();
    tracks = GetComponentsInChildrenSafe<TrackManager>(Sceneling(), true);
    for (const auto& track : tracks) track->Initialize(this);
    const auto camera = engine::Camera::Main();
    initCameraFarClippingDistace = camera->Far();
    for (int layer = 0; layer < 32; ++layer) initCameraCullDistances[size_t(layer)] = camera->LayerDistance(layer);
    playerInitPosition = m_GameplayDirector->Player()->Position();
    FreezePlayer();
    environment = ServiceLocator::Get<EnvironmentManager>();
    environment->ShowEnvironment(false);

    // Subscribes a handler that needs neither sender nor data. The answer is captured by value, so
    // it outlives this call.
    const auto on = [this](engine::Name message, std::function<void()> answer) {
        ServiceLocator::SubscribeMessage(message, this, [answer](const Payload&, const Payload&) { answer(); });
    };
    on(Messages::NextClicked, [this] { SwitchTrack((selectedTrackId + 1) % tracks.Count()); });
    // Adding the count before subtracting 1 keeps the index from going negative: with 4 tracks,
    // stepping back from 0 gives (0 + 4 - 1) % 4 = 3.
    on(Messages::PreviousClicked, [this] { SwitchTrack((selectedTrackId + tracks.Count() - 1) % tracks.Count()); });
    on(Messages::StartClicked, [this] { OnTrackSelected(); });
    on(Messages::BackClicked, [this] { ReturnToMenu(); });
    // The player has been frozen for the menu, so he is released before the minigames' view takes
    // over.
    on(Messages::ExitClicked, [this] {
        CurrentTrack()->TrackPreviewAnimation->Stop();
        ReleasePlayer();
        ServiceLocator::SendMessage(MessageID::AerialMinigames::ShowAerialMinigamesView, this);
    });
    // The respawn point moves on first, so that the car reappears at the new one.
    on(Messages::CheckpointSkipped, [this] { CurrentTrack()->TrySkipRespawnPoint(), CurrentTrack()->RespawnCar(); });
    ServiceLocator::SubscribeMessage(Messages::SaveTime, this, [this](const Payload&, const Payload& seconds) {
        CurrentTrack()->BestTime = seconds.ValueOr(0.f);
        SaveAirTracks();
    });
    SaveEntities& saves = *m_GameplayDirector->Saves();
    saves.airTracksMinigameSaveEntity->LoadAirTracks(tracks, saves);
}

/// Whoever falls or flies off the road finds no way up again.
void AirTracksGameManager::OnFrame(float) {
    constexpr float Depth = 30, Distance = 150; // metres
    // Applies only between being placed at the start and entering the car; a driver may go as far
    // as he likes.
    if (!m_IsOnGrid) return;
    const engine::Vector3 off = m_GameplayDirector->Player()->Position() - spawnController->Sceneling()->Position();
    // The player may stay while he is less than 30 metres below the spawn point, less than 150
    // above it and less than 150 away on the flat. At 31 metres below he is put back, however near
    // he is otherwise.
    if (off.y > -Depth && off.Flat().Length() < Distance && off.y < Distance) return;
    spawnController->PlaceHero();
    m_GameplayDirector->CameraManager()->VISTORCamera()->MoveBehindPlayer();
}

// The selection view is requested first, and then SwitchTrack sends the SelectionChanged that
// fills it in.
void AirTracksGameManager::OnRun() {
    ServiceLocator::SendMessage(Messages::ShowAirTracksSelectionView, this);
    environment->PreviewAnimationActive(false);
    SwitchTrack(0);
}

// Switches every track off before enabling the chosen one, so one course at most is enabled. That
// also makes it fit to call with the current index, as ReturnToMenu does to restart the preview.
// The ID must be a valid index into tracks, and SelectionChanged goes last because its receiver
// reads the new selection.
void AirTracksGameManager::SwitchTrack(int trackId) {
    for (const auto& track : tracks) track->SetTrackEnabled(false), track->TrackPreviewAnimation->Stop();
    selectedTrackId = trackId;
    CurrentTrack()->SetTrackEnabled(true);
    CurrentTrack()->TrackPreviewAnimation->Play();
    ServiceLocator::SendMessage(Messages::SelectionChanged, this);
}

// Puts the player back at his recorded place and takes him out of both physics and player control,
// so he neither falls nor walks off while courses are previewed.
void AirTracksGameManager::FreezePlayer() {
    const auto player = m_GameplayDirector->Player();
    cameraController->SetEnabled(false);
    player->Sceneling()->SetPosition(playerInitPosition);
    player->PlayerController()->controlled = false;
    player->Rigidbody()->SetUsesGravity(false);
    player->Rigidbody()->SetFrozen(engine::Freeze::Everything);
    player->Rigidbody()->SetKinematic(true);
    const auto camera = engine::Camera::Main();
    camera->SetFar(CourseViewDistance);
    // Restores the layer distances that OnTrackSelected replaced for the drive.
    for (int layer = 0; layer < 32; ++layer) camera->SetLayerDistance(layer, initCameraCullDistances[size_t(layer)]);
}

void AirTracksGameManager::ReleasePlayer() {
    const auto player = m_GameplayDirector->Player();
    // Rotation stays frozen, so that collisions can't tip the player over.
    player->Rigidbody()->SetFrozen(engine::Freeze::Rotation);
    player->Rigidbody()->SetKinematic(false);
    player->Rigidbody()->SetUsesGravity(true);
    player->PlayerController()->controlled = true;
    cameraController->SetEnabled(true);
    engine::Camera::Main()->SetBackground(engine::Camera::Background::Sky);
    player->PlayerAnimatorHandler()->ResetStates();
}

// The player is released and placed before the camera is moved, because the camera's position
// follows from his.
void AirTracksGameManager::OnTrackSelected() {
    m_IsOnGrid = true;
    constexpr std::pair<int, float> CullDistances[] = {{9, CourseViewDistance}, {22, 250}, {2, 150}}; // layer, metres
    ReleasePlayer();
    spawnController->SpawnOnTrack(*CurrentTrack());
    CurrentTrack()->TrackPreviewAnimation->Stop();
    m_GameplayDirector->CameraManager()->SetPlayerCamera();
    ServiceLocator::Get<CameraAnchor>()->TeleportToTarget();
    m_GameplayDirector->CameraManager()->VISTORCamera()->MoveBehindPlayer();
    environment->ShowEnvironment(true);
    for (const auto& line : GetComponentsInChildrenSafe<StartTrigger>(Sceneling(), true)) line->ResetTrigger();
    const auto camera = engine::Camera::Main();
    // Each layer first gets the camera's recorded far distance, and then the table overrides three
    // of them: layer 9 ends at 5000 metres, 22 at 250 and 2 at 150. In the other order this loop
    // would wipe out the table.
    for (int layer = 0; layer < 32; ++layer) camera->SetLayerDistance(layer, initCameraFarClippingDistace);
    for (const auto [layer, distance] : CullDistances) camera->SetLayerDistance(layer, distance);
    ServiceLocator::SendMessage(Messages::ResetTime, this);
    m_GameplayDirector->Player()->Health()->ResetHealth(1);
}

void AirTracksGameManager::OnPlayerEnteredVehicle(const Ref<VehicleComponents>& car) {
    // Without this, OnFrame would put the driver back at the start as soon as he was 150 metres
    // away.
    m_IsOnGrid = false;
    CurrentTrack()->StartTrack(car);
    m_GameplayDirector->CameraManager()->SetVehicleCamera(car);
}

void AirTracksGameManager::RepairCar(VehicleComponents& car) {
    if (!car.Sceneling()->IsActive()) return;
    car.health->ResetHealth(1);
    car.Repair();
}

// Counts a fail at each call and offers to skip the checkpoint when the count reaches
// NUM_FAILS_TO_SKIP. The track must allow it, there must be a next respawn point, and the pause
// after the last offer must be over. The count rises even when another condition rules the offer
// out, as it is tested first.
void AirTracksGameManager::OnRespawn() {
    constexpr float OfferPause = 5; // seconds
    if (failDetectionTimer.Done()) failDetectionTimer.Stop();
    const TrackManager& track = *CurrentTrack();
    if (++currentFailCount != NUM_FAILS_TO_SKIP || !track.CanSkipCheckpoint() || failDetectionTimer.Running() ||
        !track.CurrentRespawnPoint->NextRespawnPoint)
        return;
    currentFailCount = 0;
    ServiceLocator::SendMessage(Messages::ShowCheckpointSkip, this);
    failDetectionTimer.Run(OfferPause);
}

// The course is marked finished before saving, so that the mark is in the saved record.
void AirTracksGameManager::OnCourseFinished() {
    CurrentTrack()->IsFinished = true;
    SaveAirTracks();
    Pay();
}

int AirTracksGameManager::MoneyReward() const {
    const float bonus =
        AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(), AttributeType::AirTracksReward);
    const int reward = CurrentTrack()->MoneyReward;
    // The bonus is a fraction of the base reward, and its part is cut down to whole units: a bonus
    // of 0.25 on 150 adds 37, which makes 187.
    return reward + int(bonus * float(reward));
}

// Each call pays in full. It runs at the finish and again from the result screen after a completed
// advert. The attribute's bonus raises the money but not the experience.
void AirTracksGameManager::Pay() {
    CurrencyManager::Add(m_GameplayDirector->Saves()->playerSave, MoneyReward(), CurrencyType::GameMoney);
    ExperienceManager::AddExperience(m_GameplayDirector, this, CurrentTrack()->ExperienceReward);
}

// Ends the attempt and clears the spawn before freezing, so that the player's recorded place is
// the last one he is given. The view is requested before SwitchTrack, whose SelectionChanged fills
// it in.
void AirTracksGameManager::ReturnToMenu() {
    m_IsOnGrid = false;
    CurrentTrack()->EndAttempt();
    spawnController->DespawnBack();
    FreezePlayer();
    environment->ShowEnvironment(false);
    ServiceLocator::SendMessage(Messages::ShowAirTracksSelectionView, this);
    SwitchTrack(selectedTrackId);
}

void AirTracksGameManager::SaveAirTracks() {
    auto& save = *m_GameplayDirector->Saves()->airTracksMinigameSaveEntity;
    for (const auto& track : tracks) {
        // Records are found by the ID of the track's name, not by its index, so reordering the
        // tracks keeps their results. Two tracks must not share an ID.
        const auto record = save.FindChild(std::to_string(track->TrackNameTextID));
        record->isFinished = track->IsFinished;
        record->bestTime = track->BestTime;
    }
    save.Save();
}

}

ENGINE_DESCRIBE(App::AirTracks::BackToSelectionTriggerZone) {}
// Only the IDs are described; OnInitialize finds the tracks and the spawn controller and records
// the camera's values itself.
ENGINE_DESCRIBE(App::AirTracks::AirTracksGameManager) {
    ENGINE_FIELD(MonsterTruckSettingsID);
    ENGINE_FIELD(m_DoubleRewardAdInGameID);
    ENGINE_FIELD(m_SkipCheckpointAdInGameID);
}
