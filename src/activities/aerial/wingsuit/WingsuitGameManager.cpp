/*
 * Runs a wingsuit session as a cycle of choosing, flying and returning, driven by messages.
 * FreezePlayer holds the hero at the spawn point for the choice, and ReleasePlayer starts the
 * flight and its clock. A wipe-out, the finish line or leaving the bounds clears m_IsFlying, and
 * OnReturnToSelection leads back to the choice. OnInitialize reshapes the hero and attaches sound
 * and membrane to him, which OnExitClicked has to undo because he is shared with the rest of the
 * game.
 */
#include "activities/aerial/wingsuit/WingsuitGameManager.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/saves/AerialCourseSaves.h"
#include "activities/aerial/wingsuit/WingsuitMembrane.h"
#include "activities/aerial/wingsuit/WingsuitTrack.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/CameraMotor.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/SpawnPoint.h"

// SuitColor indexes m_SuitColors with the selected suit, so the list needs an entry for each suit
// in the settings.
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WingsuitGameManager) {
    ENGINE_FIELD(m_Cloth);
    ENGINE_FIELD(m_SuitColors);
}

namespace App::AerialMinigames::Wingsuit {

using engine::Payload;
using Messages = MessageID::Wingsuit;

// The order matters: the camera anchor's pose is recorded before FreezePlayer, which puts it back,
// and the tracks are initialised before their saved results are loaded. Subscribing comes last,
// when what the handlers use is in place.
void WingsuitGameManager::OnInitialize() {
    environment = ServiceLocator::Get<EnvironmentManager>();
    environment->AddWipeouts();
    spawnPoint = FindInChildren<App::SpawnPoint>()->Sceneling();
    player = m_GameplayDirector->Player();
    cameraController = ServiceLocator::Get<ThirdPersonCamera>();
    anchorInitPosition = cameraController->Anchor->Position();
    anchorInitRotation = cameraController->Anchor->Rotation();
    settings = SettingsManager::WingsuitGlobalSettings();
    // Applies the flying shape and keeps the one it replaces for OnExitClicked.
    playerStartingShape =
        AdjustPlayerCapsuleCollider({settings->wingsuitColliderPosition, settings->wingsuitColliderRadiusHeight,
                                     settings->wingsuitColliderDirection, settings->wingsuitBodyDrag});
    wingsuitAudio = settings->wingsuitAudio->Instantiate(player->Sceneling());
    m_Membrane = WingsuitMembrane::Create(player->Animator(), m_Cloth);
    checkpointSound = CreateCourseSound(*this, settings->checkpointClip);
    letsGoSound = CreateCourseSound(*this, settings->letsGoClip);
    endSound = CreateCourseSound(*this, settings->endClip);
    wipeoutSound = CreateCourseSound(*this, settings->wipeoutClip);
    tracks = GetComponentsInChildrenSafe<TrackManager>(Sceneling());
    for (const auto& track : tracks) track->Initialise(this);
    FreezePlayer();
    SaveEntities& saves = *m_GameplayDirector->Saves();
    saves.wingsuitMinigameSaveEntity->LoadCourseSaveData(tracks, saves);
    Subscribe();
}

void WingsuitGameManager::Subscribe() {
    // Drops both payloads for handlers that need none. OutOfBounds is subscribed separately
    // because it reads the second one.
    const auto on = [this](engine::Name message, std::function<void()> answer) {
        ServiceLocator::SubscribeMessage(message, this, [answer](const Payload&, const Payload&) { answer(); });
    };
    on(Messages::ExitClicked, [this] { OnExitClicked(); });
    on(Messages::BackClicked, [this] { OnReturnToSelection(); });
    on(Messages::NextTrackClicked, [this] { SwitchTrack(1); });
    on(Messages::PreviousTrackClicked, [this] { SwitchTrack(-1); });
    on(Messages::NextWingsuitClicked, [this] { SwitchWingsuit(1); });
    on(Messages::PreviousWingsuitClicked, [this] { SwitchWingsuit(-1); });
    on(Messages::StartClicked, [this] { ReleasePlayer(); });
    on(Messages::Wipeout, [this] { OnWipeout(); });
    on(Messages::Checkpoint, [this] { CurrentTrack()->CheckpointTaken(); });
    on(Messages::TrackFinished, [this] { OnFinishLine(); });
    on(Messages::ResultAccept, [this] { OnReturnToSelection(); });
    ServiceLocator::SubscribeMessage(Messages::OutOfBounds, this, [this](const Payload&, const Payload& isOut) {
        // A missing value counts as still inside. Once he is out, the flight ends without a payout
        // or a timed return; he goes back to the selection through BackClicked.
        if (!isOut.ValueOr(false)) return;
        m_IsFlying = false;
        CurrentTrack()->ResetTrack();
        player->PlayerController()->controlled = false;
    });
}

void WingsuitGameManager::OnFrame(float deltaTime) {
    // The clock runs only between ReleasePlayer and the end of the flight, so the wait for a
    // result is not counted.
    if (m_IsFlying) m_FlightTime += deltaTime;
    // He spreads the suit, to be seen. His controller ends that in each physics step, or lets him dive after a flight.
    if (!m_IsChoosing || !player) return; // he goes before the scene does
    player->PlayerAnimatorHandler()->SetGlide(true);
    // 1 is the fully flared end of the scale that WingsuitData::Control blends along.
    player->PlayerAnimatorHandler()->GlideY().ForceValue(1);
    player->PlayerAnimatorHandler()->GlideX().ForceValue(0);
}

void WingsuitGameManager::OnDeinitialize() {
    // A pending reset means slow motion is still on. The time scale is global and would outlast
    // this manager, and the callback that leads to its restoration would come too late.
    if (m_Reset.IsPending()) engine::Time::SetScale(1);
}

void WingsuitGameManager::OnRun() {
    constexpr float ViewDistance = 5000; // metres
    // Contacts cannot spin him; his heading is set directly in WingsuitData::Control.
    player->Rigidbody()->SetFrozen(engine::Freeze::Rotation);
    environment->PreviewAnimationActive(false);
    cameraController->Camera->SetFar(ViewDistance);
    // A step of 0 keeps the selection but still applies it: the course is enabled, the suit's
    // settings and colour are set, and the screens are told.
    SwitchTrack(0);
    SwitchWingsuit(0);
}

// Handing back the old values lets the same method put the shape on and take it off. They must be
// read before the setters run. In radiusHeight, x is the radius and y the height.
WingsuitGameManager::BodyShape WingsuitGameManager::AdjustPlayerCapsuleCollider(const BodyShape& shape) {
    const auto capsule = player->CapsuleCollider();
    const BodyShape before{
        capsule->Center(), {capsule->Radius(), capsule->Height()}, capsule->Axis(), player->Rigidbody()->Drag()};
    capsule->SetCenter(shape.center);
    capsule->SetAxis(shape.direction);
    capsule->SetRadius(shape.radiusHeight.x);
    capsule->SetHeight(shape.radiusHeight.y);
    player->Rigidbody()->SetDrag(shape.drag);
    return before;
}

WingsuitData& WingsuitGameManager::CurrentWingsuit() const {
    return *settings->wingsuitsData[size_t(SelectedWingsuitId)];
}

void WingsuitGameManager::SwitchTrack(int step) {
    // Adding the count keeps the sum from going negative: with 5 courses, stepping back from 0
    // gives (0 - 1 + 5) % 5 = 4. This holds for steps down to minus the count, and there must be
    // at least one course.
    SelectedTrackId = (SelectedTrackId + step + tracks.Count()) % tracks.Count();
    // Disabling comes first, so the selected course ends up enabled even when it was the current
    // one already.
    for (const auto& track : tracks) track->SetTrackEnabled(false);
    CurrentTrack()->SetTrackEnabled(true);
    ServiceLocator::SendMessage(Messages::SelectionChanged, this);
}

void WingsuitGameManager::SwitchWingsuit(int step) {
    const int count = settings->wingsuitsData.Count();
    SelectedWingsuitId = (SelectedWingsuitId + step + count) % count;
    // The glide controller gets the address of the suit's entry in the settings, not of a local.
    // The message goes out last, so listeners that ask for the current suit find the new one.
    player->GlideController()->SetGlideSettings(&CurrentWingsuit());
    m_Membrane->SetColor(SuitColor());
    ServiceLocator::SendMessage(Messages::SelectionChanged, this);
}

// Used at start-up and on every return to the selection. A kinematic body without gravity hangs in
// the air at the spawn point, and m_IsChoosing makes OnFrame hold the spread pose.
void WingsuitGameManager::FreezePlayer() {
    constexpr float FrontYaw = 144, Pitch = -12, TurnSpeed = 60; // degrees, and degrees per second
    m_IsFlying = false;
    player->Sceneling()->SetPose(spawnPoint->Position(), spawnPoint->Rotation());
    player->PlayerController()->controlled = false;
    player->Rigidbody()->SetKinematic(true);
    player->Rigidbody()->SetUsesGravity(false);
    m_GameplayDirector->CameraManager()->SetWingsuitCamera(false, {});
    player->Animator()->SetFloat("Wingsuit", 1);
    m_IsChoosing = true;
    cameraController->Anchor->SetPose(anchorInitPosition, anchorInitRotation);
    // The yaw is relative to the spawn point, which shows him from the front at an angle: a spawn
    // yaw of 90 aims the camera at 234.
    cameraController->ActiveMotor()->SetTargetYawPitch(spawnPoint->EulerAngles().y + FrontYaw, Pitch, TurnSpeed, true);
}

// Undoes the hold of FreezePlayer and restarts the clock, so a flight never inherits time from the
// one before.
void WingsuitGameManager::ReleasePlayer() {
    constexpr float Pitch = 18, TurnSpeed = 300;
    m_IsFlying = true;
    m_FlightTime = 0;
    m_IsChoosing = false;
    player->GlideController()->Stop(); // until he falls fast enough
    player->PlayerAnimatorHandler()->ResetStates();
    // Set after ResetStates, so the suit value stands whatever the reset does.
    player->Animator()->SetFloat("Wingsuit", 1);
    player->PlayerController()->controlled = true;
    player->Rigidbody()->SetUsesGravity(true);
    player->Rigidbody()->SetKinematic(false);
    // Cleared once the body is dynamic again, so he starts from rest and gains speed by falling.
    player->Rigidbody()->SetVelocity({});
    cameraController->Anchor->SetLocalRotation({});
    // Swings the view behind him: at 300 degrees per second, the 144 degrees from the selection
    // view take about half a second.
    cameraController->ActiveMotor()->SetTargetYawPitch(spawnPoint->EulerAngles().y, Pitch, TurnSpeed, false);
}

void WingsuitGameManager::OnWipeout() {
    constexpr float SlowMotion = 0.67f;
    // Only the first wipe-out of a flight counts; further hits of the tumbling body, or a crash
    // after the finish, change nothing.
    if (!std::exchange(m_IsFlying, false)) return;
    CurrentTrack()->ResetTrack();
    engine::Time::SetScale(SlowMotion);
    wipeoutSound->Play();
    player->RagdollHelper()->SetRagdolled(true);
    player->PlayerController()->controlled = false;
    // Returns by the same message as the back button. The handle is kept so that going back
    // earlier cancels it; otherwise it could pull him out of his next flight.
    m_Reset = CallLater(settings->deathResetTime, [this] { ServiceLocator::SendMessage(Messages::BackClicked, this); });
}

// Reached from the back button, an accepted result and the timer after a wipe-out, so it clears
// what any of them may have left: slow motion, ragdoll, lost health, the result state. The ragdoll
// is reset before FreezePlayer poses him. After a wipe-out this is the second ResetTrack for the
// same run, which it has to tolerate.
void WingsuitGameManager::OnReturnToSelection() {
    m_Reset.Cancel();
    engine::Time::SetScale(1);
    isFinishResultsState = false;
    player->RagdollHelper()->ResetStates();
    player->Health()->ResetHealth(1);
    CurrentTrack()->ResetTrack();
    FreezePlayer();
    ServiceLocator::SendMessage(Messages::ShowWingsuitSelectionView, this);
}

void WingsuitGameManager::OnFinishLine() {
    if (!std::exchange(m_IsFlying, false)) return; // the line stays lit, and a crashed hero may tumble through
    isFinishResultsState = true;
    TrackManager& track = *CurrentTrack();
    // Must be set before SaveWingsuit, which copies it into the record.
    track.IsFinished = true;
    // A new object for each finish, so a holder of the previous result keeps its values.
    m_Result = std::make_shared<ResultViewDataContext>();
    // Shows as 7\10 for seven of ten checkpoints. The track is not reset here, because the count
    // is still needed.
    m_Result->Checkpoints = engine::Format("{0}\\{1}", track.takenCheckpointsCount, track.TotalCheckpoints());
    m_Result->Time = m_FlightTime;
    m_Result->Reward = track.CalculateReward(m_FlightTime);
    SaveWingsuit();
    Pay(m_Result->Reward); // now, so quitting during the finish shot keeps it
    track.TrackFinished();
}

// AddRewards on the result changes only the displayed sum, so an extra reward needs its own call
// here.
void WingsuitGameManager::Pay(int money) {
    CurrencyManager::Add(m_GameplayDirector->Saves()->playerSave, money, CurrencyType::GameMoney);
}

// Gives the hero back as he was found: normal glide settings, capsule and drag, and no suit in the
// animator. Gliding is stopped before its settings are swapped, and the menu is called up last,
// after the clean-up.
void WingsuitGameManager::OnExitClicked() {
    CurrentTrack()->StopPreviewAnimation();
    m_IsChoosing = false;
    player->GlideController()->Stop();
    player->GlideController()->SetGlideSettings(SettingsManager::GlideSettings());
    AdjustPlayerCapsuleCollider(playerStartingShape);
    player->Animator()->SetFloat("Wingsuit", 0);
    cameraController->ActiveMotor()->ClearTargetYawPitch();
    environment->RemoveWipeouts();
    // The sound was instantiated under the hero, so it would stay with him if not destroyed here.
    wingsuitAudio->Destroy();
    m_Membrane->Sceneling()->Destroy();
    ServiceLocator::SendMessage(MessageID::AerialMinigames::ShowAerialMinigamesView, this);
}

void WingsuitGameManager::PlayCheckpointSound(float fraction) {
    // Pitch climbs to exactly 1 at the last ring. With a pitchEffect of 0.4, half of the rings
    // gives 0.4 * 0.5 + 1 - 0.4 = 0.8.
    checkpointSound->SetPitch(settings->pitchEffect * fraction + 1 - settings->pitchEffect);
    checkpointSound->Play();
}
void WingsuitGameManager::PlayStartSound() { letsGoSound->Play(); }
void WingsuitGameManager::PlayEndSound() { endSound->Play(); }

// Writes the results of the whole course list, not just the one flown, then saves once. Records
// are found by the course's name id as text, so changing an id detaches its saved result.
void WingsuitGameManager::SaveWingsuit() {
    auto& save = *m_GameplayDirector->Saves()->wingsuitMinigameSaveEntity;
    for (const auto& track : tracks) {
        // A negative id marks a course that keeps no record.
        if (track->TrackNameTextId() < 0) continue;
        const auto record = save.FindChild(std::to_string(track->TrackNameTextId()));
        record->isFinished = track->IsFinished;
        record->bestScore = track->BestScore;
    }
    save.Save();
}

}
