/*
 * Gives the skateboard its animation states, its sounds and a way out when it hangs in the air.
 * Audio and stuck check both read InAir from the player's controller, which in turn calls OnJump
 * and OnLand; the crash sound comes through the crasher's event.
 */
#include "world/vehicles/boards/SkateboardParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boards/PlayerSkateboardController.h"
#include "world/vehicles/riding/Crashers.h"

ENGINE_DESCRIBE(App::SkateboardAnimatorHandler) {}
ENGINE_DESCRIBE(App::SkateboardAudio) {
    ENGINE_FIELD(maxVolume);
    ENGINE_FIELD(maxVolumeSpeed);
    ENGINE_FIELD(minPitch);
    ENGINE_FIELD(maxPitch);
    ENGINE_FIELD(minSpeed);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(jumpAudioSource);
    ENGINE_FIELD(jumpSound);
    ENGINE_FIELD(landSound);
    ENGINE_FIELD(crashSounds);
}
ENGINE_DESCRIBE(App::SkateboardStuckManager) {
    ENGINE_FIELD(stuckSpeed);
    ENGINE_FIELD(stuckDelay);
}
ENGINE_DESCRIBE(App::AISkateboardController) {}

namespace App {

void SkateboardAnimatorHandler::OnObjectCreated() {
    Animator = GetComponentInChildrenSafe<engine::Animator>(this, true);
    // Needs the Animator found just above.
    Direction.emplace("Direction", 2, Animator);
}

void SkateboardAudio::OnObjectCreated() {
    loopSource = FindComponent<engine::AudioSource>();
    _rigidbody = FindComponent<engine::Body>();
    playerSkateboardController = FindComponent<PlayerSkateboardController>();
    FindComponent<StreetVehicleCrasher>()->OnCrash.Add(this, &SkateboardAudio::OnCrash);
    // Silent until OnFrame sees the board roll fast enough.
    loopSource->SetEnabled(false);
}

void SkateboardAudio::OnObjectDisabled() { loopSource->SetEnabled(false); }
void SkateboardAudio::OnJump() { jumpAudioSource->PlayOneShot(jumpSound); }
void SkateboardAudio::OnLand() { jumpAudioSource->PlayOneShot(landSound); }

void SkateboardAudio::OnCrash() {
    if (!crashSounds.IsEmpty())
        jumpAudioSource->PlayOneShot(crashSounds[engine::Random::Range(0, crashSounds.Count())]);
}

void SkateboardAudio::OnFrame(float) {
    // Only muted, so the loop is heard again as soon as the board lands.
    if (playerSkateboardController->InAir) return loopSource->SetVolume(0);
    const float speed = _rigidbody->Velocity().Length();
    loopSource->SetEnabled(speed >= minSpeed);
    // At 5.5 metres per second the defaults give half of maxVolume, 0.35.
    loopSource->SetVolume(engine::InverseLerp(minSpeed, maxVolumeSpeed, speed) * maxVolume);
    // The pitch peaks earlier than the volume, at 5 instead of 10 metres per second; at 3 it is
    // 1.15.
    loopSource->SetPitch(engine::Lerp(minPitch, maxPitch, engine::InverseLerp(minSpeed, maxSpeed, speed)));
}

void SkateboardStuckManager::OnInitialize() {
    skateboardController = GetComponentSafe<PlayerSkateboardController>(this);
    crasher = GetComponentSafe<StreetVehicleCrasher>(this);
}

void SkateboardStuckManager::OnUpdate(float) {
    const bool isHanging = skateboardController->InAir && std::abs(vehicle->Rigidbody()->Velocity().y) < stuckSpeed;
    // A frame with vertical movement starts the delay over, so the board has to hang without a
    // break. The top of a normal jump is passed far too quickly to count.
    if (!isHanging || !stuckTimer.Running()) return stuckTimer.Run(stuckDelay);
    if (!stuckTimer.Done()) return;
    // Stopped first, so that the next frame begins a new delay instead of crashing again.
    stuckTimer.Stop();
    crasher->Crash();
}

}
