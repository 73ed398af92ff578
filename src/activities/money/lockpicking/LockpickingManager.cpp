/*
 * Plays the lockpicking minigame with two components: `TrigGreen` judges the timing on one lock
 * model, and `LockpickingManager` holds the lockpicks and talks to the screen. `Begin` picks the
 * model, connects the screen's buttons and sets the count, so it has to run before any other call.
 * A press goes from the screen through the manager to `Press`; a miss comes back as a lower count,
 * which can lead to the advert offer or to the end. The last pin starts a short wait in `OnFrame`,
 * after which the game ends with success.
 */
#include "activities/money/lockpicking/LockpickingManager.h"

#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/money/screens/LockpickingView.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/render/Renderer.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref;

/// The timing game of one lock: stop the pointer in the green zone until four pins are set. It runs in real time.
class TrigGreen final : public engine::Component {
    ENGINE_TYPE(TrigGreen)
public:
    static constexpr int Pins = 4;

    void Press() {
        // Presses are ignored while the pointer rests from the last one, and once the lock is
        // open, so a double tap can't cost two lockpicks.
        if (m_SincePress < blockTime || m_SinceOpened) return;
        m_SincePress = 0;
        const engine::Bounds pointer = pointerRenderer->WorldBounds(), zone = triggerRenderer->WorldBounds();
        // A miss needs a gap between the two ranges along x. Touching edges count as a hit: a
        // pointer ending at 0.14 hits a zone starting at 0.14.
        m_WasMiss = pointer.max.x < zone.min.x || pointer.min.x > zone.max.x;
        animState = m_WasMiss ? 0 : animState + 1;
        if (m_WasMiss) {
            Feedback::Play(missSound);
            // Comes last in this branch, as it may end the game.
            return manager->SetLockpickCount(manager->LockpickCount() - 1);
        }
        Feedback::Play(hitSound);
        Feedback::Play(pickSound);
        if (animState < Pins) return;
        Feedback::Play(openSound);
        // Having a value is what marks the lock as open; `OnFrame` counts it up from here.
        m_SinceOpened = 0;
    }
    /// All pins are set, though the lock still turns.
    bool IsOpen() const { return m_SinceOpened.has_value(); }
    Ref<LockpickingManager> manager;

private:
    void OnObjectEnabled() override {
        animState = 0;
        // Already past the block time, so the pointer moves and a press counts from the first
        // frame.
        m_SincePress = blockTime + 1;
        m_WasMiss = false;
        m_SinceOpened.reset();
    }

    void OnFrame(float) override {
        constexpr float OpenSeconds = 2, TurnSpeed = 240; // degrees per second
        const float delta = engine::Time::UnscaledDelta();
        // The phase stands still during the block time, which leaves the pointer where it was
        // pressed.
        if ((m_SincePress += delta) >= blockTime) m_Phase += PointerSpeed * delta;
        const engine::Vector3 rest = gPointer->LocalPosition();
        // One unit of phase is one sweep. With a travel of 0.3, phase 0.5 puts the pointer at
        // +0.3, 1 at the middle and 1.5 at -0.3.
        gPointer->SetLocalPosition({std::sin(m_Phase * std::numbers::pi_v<float>) * m_Travel, rest.y, rest.z});
        // Each pin adds an eighth of a full half turn, 22.5 degrees: one pin gives -22.5, all four
        // -90. A miss turns the lock back to 0, at the same limited speed.
        const auto turned = engine::Quaternion::Euler(0, 0, -90.f * float(animState) / Pins);
        gLock->SetLocalRotation(RotateTowards(gLock->LocalRotation(), turned, TurnSpeed * delta));
        lockPick->SetActive(!m_WasMiss || m_SincePress < textureStartTime || m_SincePress >= textureEndTime);
        // A new random push each frame, of length 0.01 with the default `shakeMlt`.
        if (m_WasMiss && m_SincePress < cameraShakeTime)
            engine::CameraShake::Add(engine::Random::OnUnitSphere() * shakeMlt / 10, {});
        // The wait leaves time for the last turn and the opening sound.
        if (m_SinceOpened && (*m_SinceOpened += delta) >= OpenSeconds) manager->EndLockpicking(true);
    }

    Ref<engine::Sceneling> gPointer, gLock, lockPick;
    Ref<engine::Renderer> triggerRenderer, pointerRenderer; ///< the green zone and the pointer, side by side along x
    engine::Held<engine::AudioClip> hitSound, pickSound, missSound, openSound;
    float blockTime = 0.5f;                               ///< seconds that the pointer rests after a press
    float cameraShakeTime = 0.25f, shakeMlt = 0.1f;       ///< after a miss
    float textureStartTime = 0.1f, textureEndTime = 0.5f; ///< seconds after a miss between which the pick is gone
    float PointerSpeed = 1;                               ///< sweeps per second
    float m_Travel = 0.3f;                                ///< metres to each side

    int animState = 0; ///< pins set; a miss loses them all
    float m_Phase = 0.5f, m_SincePress = 0;
    bool m_WasMiss = false;
    std::optional<float> m_SinceOpened;
};

void LockpickingManager::Begin(const Ref<PlayerLockpicker>& lockpicker, CombinedLockType lock) {
    player = lockpicker;
    for (const LockReference& model : lockTypes) {
        const bool isIt = model.lockAppereance == lock.lockAppereance && model.lockDifficulty == lock.lockDifficulty;
        // Models that don't match are switched off too, so the lock of an earlier game doesn't
        // stay visible. One entry must match and hold a `TrigGreen`, because `currentLock` is used
        // right after the loop.
        model.goReference->SetActive(isIt);
        if (isIt) currentLock = model.goReference->FindInChildren<TrigGreen>(true);
    }
    currentLock->manager = this;
    const auto views = ServiceLocator::Get<ViewsManager>();
    lockpickingView = views->GetView(PanelType::LockpickingMinigame).Cast<LockpickingView>();
    lockpickingView->Unlock = [self = Ref(this)] { self->UnlockButtonPressed(); };
    lockpickingView->Leave = [self = Ref(this)] { self->LeaveButtonPressed(); };
    views->ShowView(PanelType::LockpickingMinigame);
    lockpickingView->RefreshDifficulty(lock.lockDifficulty);
    // Needs `lockpickingView`, so it follows the screen setup.
    SetLockpickCount(INIT_LOCKPICK_COUNT);
}

void LockpickingManager::UnlockButtonPressed() { currentLock->Press(); }

// Leaving during the wait after the last pin still counts as success.
void LockpickingManager::LeaveButtonPressed() { EndLockpicking(currentLock->IsOpen()); }

void LockpickingManager::SetLockpickCount(int count) {
    constexpr int AdvertLockpicks = 2;
    lockpickCount = count;
    // The count can drop below zero, but the screen shows no less than 0.
    lockpickingView->ShowCount(std::max(count, 0));
    // Starting with 3, the third miss gets past this line.
    if (count >= 1) return;
    if (adWatched) return EndLockpicking(false);
    lockpickingView->PopupManager()->ShowAddLockpicks(m_FreeLockpickingAdInGameID,
                                                      [self = Ref(this)](bool isCompleted) {
                                                          // The manager may be gone by the time the advert
                                                          // ends. One that isn't completed leaves the count as
                                                          // it is.
                                                          if (self && isCompleted)
                                                              self->SetLockpickCount(AdvertLockpicks);
                                                      });
}

// Success, leaving and running out of lockpicks all end here.
void LockpickingManager::EndLockpicking(bool success) { player->EndLockpicking(success); }

}

ENGINE_DESCRIBE(App::LockReference) {
    ENGINE_FIELD(lockAppereance);
    ENGINE_FIELD(lockDifficulty);
    ENGINE_FIELD(goReference);
}
// The fields not listed are filled in by `Begin`.
ENGINE_DESCRIBE(App::LockpickingManager) {
    ENGINE_FIELD(lockTypes);
    ENGINE_FIELD(m_FreeLockpickingAdInGameID);
    ENGINE_FIELD(adWatched);
}
ENGINE_DESCRIBE(App::TrigGreen) {
    ENGINE_FIELD(gPointer);
    ENGINE_FIELD(gLock);
    ENGINE_FIELD(lockPick);
    ENGINE_FIELD(triggerRenderer);
    ENGINE_FIELD(pointerRenderer);
    ENGINE_FIELD(hitSound);
    ENGINE_FIELD(pickSound);
    ENGINE_FIELD(missSound);
    ENGINE_FIELD(openSound);
    ENGINE_FIELD(blockTime);
    ENGINE_FIELD(cameraShakeTime);
    ENGINE_FIELD(shakeMlt);
    ENGINE_FIELD(textureStartTime);
    ENGINE_FIELD(textureEndTime);
    ENGINE_FIELD(PointerSpeed);
    ENGINE_FIELD(m_Travel);
}
