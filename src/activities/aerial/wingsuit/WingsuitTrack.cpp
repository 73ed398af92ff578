/*
 * Runs one wingsuit course from its preview to its result. TrackManager::Initialise must come
 * first, as it gathers the rings, the renderers and the tube that the other methods work on.
 * StartTrack arms the tube and clears the count; during the flight the rings and the tube report
 * by messages, while OnFrame marks the next ring. TrackFinished resets the course, plays the
 * camera move if there is one, and ends in FinishTrack, which asks for the result.
 */
#include "activities/aerial/wingsuit/WingsuitTrack.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/wingsuit/WingsuitGameManager.h"
#include "activities/aerial/wingsuit/WingsuitObstacles.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/population/SpawnPoint.h"

namespace App::AerialMinigames::Wingsuit {

using engine::Collider, engine::Ref, engine::Vector3;

namespace {
bool IsHero(const Ref<Collider>& collider) { return collider->Sceneling()->Tag() == Tags::Player; }
}

/// A ring, or the finish line.
class Checkpoint final : public engine::Component {
    ENGINE_TYPE(Checkpoint)
public:
    void EnableCheckpoint(bool isOn) {
        // The flag, the collider and the look change together; OnFrame reads the flag through IsOn
        // to skip rings already taken.
        m_IsOn = isOn;
        FindComponent<engine::SphereCollider>()->SetEnabled(isOn);
        for (const auto& look : defaultParticleEffects) look->SetEnabled(isOn);
    }
    bool IsOn() const { return m_IsOn; }
    void SetSize(float scale) {
        for (const auto& look : defaultParticleEffects) look->Sceneling()->SetLocalScale(Vector3::One * scale);
    }

private:
    void OnTriggerEnter(const Ref<Collider>& other) override {
        if (!m_IsOn || !IsHero(other)) return;
        takeParticles->Play();
        // A taken ring goes dark so that it cannot count twice in a flight. ResetTrack lights it
        // again.
        if (!isFinishLine) EnableCheckpoint(false);
        ServiceLocator::SendMessage(isFinishLine ? MessageID::Wingsuit::TrackFinished : MessageID::Wingsuit::Checkpoint,
                                    this);
    }

    bool isFinishLine = false;
    Ref<engine::Particles> takeParticles;
    engine::List<Ref<engine::Renderer>> defaultParticleEffects; ///< what shows the ring
    bool m_IsOn = true;
};

/// The capsules on its object form a tube. A player outside is warned, then sent back.
class OutOfBounds final : public engine::Component {
    ENGINE_TYPE(OutOfBounds)
public:
    void Arm(bool isOn) {
        m_IsArmed = isOn;
        warningRoutine.Stop();
        // Disarming leaves a running blackout alone, so it still sends its closing messages even
        // if the track is reset meanwhile. Arming for a new flight cuts it off.
        if (isOn) blackoutRoutine.Stop();
        Sceneling()->FindAll(capsuleColliders);
    }

private:
    static constexpr int WarningTextID = 11307, OutOfBoundsTextID = 11308;

    // Asked in every step: the capsules overlap, so leaving one does not mean leaving the tube.
    void OnPhysicsStep(float) override {
        if (!m_IsArmed) return;
        const Vector3 hero = ServiceLocator::Get<GameplayDirector>()->Player()->Position();
        // A capsule counts as holding him when its closest point lies within 0.01 of his position;
        // one such capsule is enough.
        const bool isInside = std::ranges::any_of(
            capsuleColliders, [&](const auto& capsule) { return Distance(capsule->ClosestPoint(hero), hero) < 0.01f; });
        // Coming back inside cancels the countdown, and the next exit starts it from the
        // beginning. While he stays outside, the running one is left alone, or it would restart in
        // every step and never finish.
        if (isInside)
            warningRoutine.Stop();
        else if (!warningRoutine)
            warningRoutine = engine::Runlets::Start(*this, Warning_Runlet());
    }

    void Say(int textID) {
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(textID));
    }

    engine::Runlet Warning_Runlet() {
        // Slipping out for less than this shows no text, since OnPhysicsStep stops the runlet once
        // he is back inside.
        co_await engine::Seconds(0.1);
        Say(WarningTextID);
        co_await engine::Seconds(SettingsManager::WingsuitGlobalSettings()->warningTime);
        // The blackout has a handle of its own, so stopping the warning does not stop it.
        blackoutRoutine = engine::Runlets::Start(*this, Blackout_Runlet());
    }

    engine::Runlet Blackout_Runlet() {
        const float blackoutTime = SettingsManager::WingsuitGlobalSettings()->blackoutTime;
        // Keeps OnPhysicsStep from starting another warning during the blackout. Arm(true) is
        // needed before the tube is watched again.
        m_IsArmed = false;
        co_await engine::NextFrame(); // after the warning's own end
        ServiceLocator::SendMessage(MessageID::Wingsuit::OutOfBounds, this, true);
        // The time is waited out twice, before and after the text: with a blackoutTime of 2 s the
        // text comes after 2 s and the return after 4 s.
        co_await engine::Seconds(blackoutTime);
        Say(OutOfBoundsTextID);
        co_await engine::Seconds(blackoutTime);
        ServiceLocator::SendMessage(MessageID::Wingsuit::OutOfBounds, this, false);
        ServiceLocator::SendMessage(MessageID::Wingsuit::BackClicked, this);
    }

    engine::List<Ref<engine::CapsuleCollider>> capsuleColliders;
    engine::RunletHandle warningRoutine, blackoutRoutine;
    bool m_IsArmed = false;
};

void TrackManager::Initialise(const Ref<WingsuitGameManager>& manager) {
    wingsuitGameManager = manager;
    if (finishAnimation) finishAnimation->OnAnimationFinished.Add(this, &TrackManager::FinishTrack);
    outOfBounds = FindInChildren<OutOfBounds>();
    checkpoints = GetComponentsInChildrenSafe<Checkpoint>(Sceneling());
    trackRenderers = GetComponentsInChildrenSafe<engine::Renderer>(Sceneling(), true);
    // Renderers that are disabled at this moment are dropped, so that SetTrackEnabled(true) does
    // not reveal them later.
    trackRenderers.RemoveAll(
        [](const auto& renderer) { return !renderer->IsEnabled() || renderer.template As<engine::Particles>(); });
    // A preview with no starting point of its own begins at the spawn point; one that is already
    // set is kept.
    if (previewAnimation && !previewAnimation->pointA) previewAnimation->pointA = manager->SpawnPoint();
}

void TrackManager::SetTrackEnabled(bool isEnabled) {
    for (const auto& renderer : trackRenderers) renderer->SetEnabled(isEnabled);
    ToggleCheckpoints(isEnabled);
    for (const auto& obstacle : GetComponentsInChildrenSafe<WingsuitObstacle>(Sceneling()))
        obstacle->ToggleObstacle(isEnabled);
    // A Rotator is not a WingsuitObstacle, so the loop above reaches just those that a fan
    // switches itself.
    for (const auto& rotator : GetComponentsInChildrenSafe<Rotator>(Sceneling())) rotator->rotate = isEnabled;
    isEnabled ? PlayPreviewAnimation() : StopPreviewAnimation();
}

void TrackManager::ToggleCheckpoints(bool isOn) {
    for (const auto& ring : checkpoints) ring->EnableCheckpoint(isOn);
}

void TrackManager::ToggleOutOfBounds(bool isOn) {
    if (outOfBounds) outOfBounds->Arm(isOn);
}

void TrackManager::PlayPreviewAnimation() {
    if (previewAnimation) previewAnimation->Play();
}

void TrackManager::StopPreviewAnimation() {
    if (previewAnimation) previewAnimation->Stop();
}

void TrackManager::StartTrack() {
    wingsuitGameManager->PlayStartSound();
    takenCheckpointsCount = 0;
    m_IsFlown = true;
    ToggleOutOfBounds(true);
}

void TrackManager::ResetTrack() {
    // Cleared so that OnFrame stops resizing the rings. The count of taken rings is deliberately
    // left standing here: CalculateReward still needs it after the finish, and StartTrack clears
    // it.
    m_IsFlown = false;
    for (const auto& ring : checkpoints) ring->SetSize(1);
    ToggleCheckpoints(true);
    ToggleOutOfBounds(false);
}

void TrackManager::OnFrame(float) {
    constexpr float Later = 0.7f, Pulse = 0.1f, Rate = 5; // sizes, and radians a second
    if (!m_IsFlown) return;
    const auto director = wingsuitGameManager->GameplayDirector();
    if (!director) return; // the scene is being left
    const Vector3 hero = director->Player()->Position();
    bool isNext = true;
    for (const auto& ring : checkpoints) {
        // A negative z means he is still behind the ring's plane. A ring he flew past without
        // taking therefore stops being a candidate, although it is still on.
        const bool isAhead = ring->IsOn() && ring->Sceneling()->PointToLocal(hero).z < 0;
        const float size = 1 + Pulse * float(std::sin(engine::Time::Now() * Rate));
        // The exchange runs just for a ring that is ahead, so the first such ring in list order
        // pulses between 0.9 and 1.1 and the others shrink to 0.7. The finish line is in the list
        // too and takes its turn.
        ring->SetSize(isAhead && std::exchange(isNext, false) ? size : Later);
    }
}

// Counted before the share is taken, so the first of 10 rings gives 0.1. The finish line is not
// part of the total.
void TrackManager::CheckpointTaken() { wingsuitGameManager->PlayCheckpointSound(RingShare(++takenCheckpointsCount)); }

int TrackManager::CalculateReward(float seconds) {
    // Beating the target earns no extra, as the ratio stops at 1; a time of zero counts as full
    // and avoids the division. With a target of 35 s, a flight of 50 s gives 0.7; with 8 of 10
    // rings and a reward of 300 that pays (0.7 + 0.8) * 0.5 * 300 = 225.
    const float ratio = seconds == 0 ? 1 : engine::Clamp01(float(trackData->targetTime) / seconds);
    const int reward =
        int(std::nearbyint((ratio + RingShare(takenCheckpointsCount)) * 0.5f * float(trackData->moneyReward)));
    BestScore = std::max(BestScore, reward);
    return reward;
}

void TrackManager::TrackFinished() {
    constexpr int HigherBy = 6; // rings
    // The share goes past 1 here: with 10 of 10 rings taken it is 16 / 10 = 1.6, above what the
    // last ring gave.
    wingsuitGameManager->PlayCheckpointSound(RingShare(takenCheckpointsCount + HigherBy));
    ResetTrack();
    wingsuitGameManager->PlayEndSound();
    // Without a camera move nothing would raise OnAnimationFinished, so the result is asked for
    // directly.
    if (!finishAnimation) return FinishTrack();
    SetupFinishAnimation();
    finishAnimation->Play();
}

void TrackManager::SetupFinishAnimation() {
    const auto hero = wingsuitGameManager->GameplayDirector()->Player();
    const Vector3 start = hero->RagdollHelper()->pelvis->Position() + Vector3::One;
    finishAnimation->Sceneling()->SetPosition(start); // behind him as he flies off, wherever he crosses the wide line
    finishAnimation->targetStart->SetPosition(start);
    // Aims at where he would be at the end of the move if he kept his present velocity: at 50
    // units a second and a Duration of 3 s, 150 units on.
    finishAnimation->targetFinish->SetPosition(start + hero->Rigidbody()->Velocity() * finishAnimation->Duration);
    // A fresh random offset of at most 5 units from the parent varies the shot at each finish.
    for (const auto& point : {finishAnimation->pointA, finishAnimation->pointB})
        point->SetLocalPosition(engine::Random::InsideUnitSphere() * engine::Random::Range(1.f, 5.f));
}

void TrackManager::FinishTrack() {
    if (!wingsuitGameManager->IsFinishResultsState()) return; // the shot was broken off
    ServiceLocator::SendMessage(MessageID::Wingsuit::ShowResult, this);
}

}

ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::Checkpoint) {
    ENGINE_FIELD(isFinishLine);
    ENGINE_FIELD(takeParticles);
    ENGINE_FIELD(defaultParticleEffects);
}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::OutOfBounds) {}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WingsuitTrackData) {
    ENGINE_FIELD(trackNameTextId);
    ENGINE_FIELD(targetTime);
    ENGINE_FIELD(moneyReward);
}
// The manager, the tube and the lists are not described here because Initialise fills them at run
// time.
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::TrackManager) {
    ENGINE_FIELD(trackData);
    ENGINE_FIELD(previewAnimation);
    ENGINE_FIELD(finishAnimation);
}
