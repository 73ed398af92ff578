#pragma once
#include "engine/core/List.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class AudioSource;
class Body;
class Particles;
class Payload;
}

namespace App {

class PlayerAnimatorHandler;
class WingsAnimationHandler;
class WingsAnimationSettings;
class WingsController;

enum class FlyStyle : int32_t {
    Mechanic, ///< pushes evenly
    Wings     ///< pushes with each beat, and glides between
};

/// Flies in the camera's direction.
class FlyController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(FlyController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Fly; }
    bool Running() const override { return running; }
    /// He has enough energy.
    bool Runnable() const;
    void Run() override;
    void Stop() override;
    /// In each frame.
    void Control(bool flyPressed, bool isUpHeld, bool isDownHeld, float horizontalAxis, float verticalAxis);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnDespawned() override { Stop(); }
    void OnFirstFrame() override;
    void OnPhysicsStep(float step) override;
    void OnLateFrame(float deltaTime) override;
    void OnMediumChanged(const engine::Payload&, const engine::Payload&);

    bool IsLiftingOff() const { return liftUpTimer.InProgress(); }
    bool IsSwimming() const;
    void ConsumeEnergy(float step);
    /// The force of his flight. Each direction of wings has its own beat.
    engine::Vector3 FindPush(engine::Vector3 ahead, engine::Vector3 aheadFlat, engine::Vector3 right, bool isRising);
    engine::Vector3 FindWingPush(engine::Vector3 ahead, engine::Vector3 aheadFlat, engine::Vector3 right,
                                 bool isRising);
    /// Newtons up or down; nothing between two beats.
    std::optional<float> FindLift(float lift);
    void Beat(WingsAnimationSettings& wings, bool endsOthers = true);
    void EndFrontBeat();
    void ShowTrail(bool isOn);

    App::FlyStyle flyStyle = FlyStyle::Mechanic;
    float flyType = 0;                                           ///< of the animator
    float upForce = 100, downForce = 200, horizontalForce = 200; ///< newtons
    float drag = 1;                                              ///< as of a body
    float movingTurnSpeed = 360;                                 ///< degrees in a physics step
    float underwaterForceReduction = 0.45f;                      ///< factor of all forces
    engine::List<engine::Ref<engine::Particles>> particleSystems, underwaterParticleSystems;
    engine::Ref<engine::AudioSource> flyAudioSource; ///< may be missing

    engine::Ref<PlayerAgent> m_Player;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<WingsController> wingsController; ///< only heroes with wings, as the next
    engine::Ref<WingsAnimationHandler> wingsAnimatorHandler;
    bool running = false;
    float liftInput = 0, horizontalInput = 0, verticalInput = 0, UpDownInput = 0; ///< -1..1
    engine::Vector2 smoothInput;
    float m_Pitch = 0;                         ///< degrees by which his body dives
    engine::Quaternion m_AnimatedHips, m_Hips; ///< as the animator left them, and as he pitched them
    DurationTimer liftUpTimer{true};           ///< he leaves the ground
};

}
