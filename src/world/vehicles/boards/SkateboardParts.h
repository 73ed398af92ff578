/*
 * Declares the helpers that sit beside the player's skateboard controller: a handle on the board's
 * animator, its sounds and a watchdog for a board that hangs. The controller drives the animator
 * and reports jumps and landings to the audio, while the watchdog only watches the controller and
 * calls the crasher.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "foundation/util/animation/AnimatorState.h"
#include "foundation/util/animation/AutoBlend.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class AudioSource;
class Body;
}

namespace App {

class PlayerSkateboardController;
class StreetVehicleCrasher;

/// The board's own animator.
class SkateboardAnimatorHandler final : public engine::Component {
    ENGINE_TYPE(SkateboardAnimatorHandler)
public:
    // The states are built on each call from the current Animator, so they can be used only once
    // OnObjectCreated has found it.
    AnimatorState GroundedState() const { return {"Base Layer.Grounded", Animator, 0}; }
    AnimatorState GetOnState() const { return {"Base Layer.GetOn", Animator, 0}; }
    AnimatorState JumpState() const { return {"Base Layer.Jump", Animator, 0}; }
    AnimatorState FallState() const { return {"Base Layer.Fall", Animator, 0}; }
    AnimatorState LandState() const { return {"Base Layer.Land", Animator, 0}; }
    bool InAir() const { return Animator->Bool("InAir"); }
    // The controller repeats this every frame, so the parameter follows its InAir flag.
    void SetInAir(bool isInAir) { Animator->SetBool("InAir", isInAir); }
    void TriggerStart() { Animator->SetTrigger("Start"); }
    void TriggerPush() { Animator->SetTrigger("Push"); }

    engine::Ref<engine::Animator> Animator;
    std::optional<AutoBlend> Direction; ///< from creation on

private:
    void OnObjectCreated() override;
};

// Plays the rolling loop on one source, changed from frame to frame with the speed, and jumps,
// landings and crashes as single shots on the other.
class SkateboardAudio final : public engine::Component {
    ENGINE_TYPE(SkateboardAudio)
public:
    void OnJump();
    void OnLand();

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    // Reached through the crasher's OnCrash event, unlike OnJump and OnLand, which the controller
    // calls directly.
    void OnCrash();

    float maxVolume = 0.7f, minPitch = 0.8f, maxPitch = 1.5f;
    float maxVolumeSpeed = 10, minSpeed = 1, maxSpeed = 5; ///< metres per second; the last is that of `maxPitch`
    // The first is assigned as a described field; the second is looked up on the board itself.
    engine::Ref<engine::AudioSource> jumpAudioSource, loopSource;
    engine::Held<engine::AudioClip> jumpSound, landSound;
    // One is picked at random for a crash; an empty list keeps it silent.
    engine::List<engine::Held<engine::AudioClip>> crashSounds;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<PlayerSkateboardController> playerSkateboardController;
};

/// Throws the rider off a board that hangs in the air.
class SkateboardStuckManager final : public UpdatableVehicleComponent {
    ENGINE_TYPE(SkateboardStuckManager)
private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    // Otherwise time spent hanging before the board was disabled would count towards the next
    // ride.
    void OnObjectDisabled() override { stuckTimer.Stop(); }

    float stuckSpeed = 0.01f; ///< metres per second, up or down
    float stuckDelay = 0.3f;  ///< seconds
    engine::Ref<PlayerSkateboardController> skateboardController;
    engine::Ref<StreetVehicleCrasher> crasher;
    DurationTimer stuckTimer;
};

/// Marks a skateboard that citizens ride; `AIGyroboardController` does the riding.
class AISkateboardController final : public engine::Component {
    ENGINE_TYPE(AISkateboardController)
};

}
