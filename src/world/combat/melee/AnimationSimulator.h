#pragma once
#include "engine/core/Name.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/IGameplayManager.h"

namespace engine {
class Animator;
}

namespace App {

class Agent;

/// Two hidden rigs that play the states of a grab with pure root motion. Attacker and victim copy their pose after
/// every frame, so they stay in exact relation whatever physics and navigation would do.
class AnimationSimulator final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(AnimationSimulator)
public:
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) override;

    /// Seconds in which the two are drawn on their way to the places where the grab needs them.
    static constexpr float MeetingTime = 0.2f;

    /// A rig is in use: no other grab can start.
    bool IsRunning() const;
    void RunSimulation(engine::Name state) { Run(animator, stopAnimatorHelper, state); }
    void RunVictimSimulation(engine::Name state) { Run(victimAnimator, stopVictimAnimatorHelper, state); }
    void StopSimulation() { Stop(animator, stopAnimatorHelper); }
    void StopVictimSimulation() { Stop(victimAnimator, stopVictimAnimatorHelper); }
    /// Stands the rigs face to face, 1 m less `positionZoffset` apart, and the camera anchor between them.
    void Place(engine::Vector3 attacker, engine::Vector3 victim, float positionZoffset);
    void CopyAttackerPose(Agent& to) const { CopyPose(animator, to); }
    void CopyVictimPose(Agent& to) const { CopyPose(victimAnimator, to); }

    engine::Ref<engine::Sceneling> cameraAnchor; ///< what the camera looks at during a grab

private:
    void OnInitialize() override;
    static void Run(const engine::Ref<engine::Animator>& rig, int& stopCounter, engine::Name state);
    static void Stop(const engine::Ref<engine::Animator>& rig, int& stopCounter);
    static void CopyPose(const engine::Ref<engine::Animator>& rig, Agent& to);

    engine::Ref<engine::Animator> animator, victimAnimator;
    int stopAnimatorHelper = 0, stopVictimAnimatorHelper = 0; ///< frames until the rig is switched off
};

/// On a simulator rig: takes the events of the fight clips and does nothing.
class SimulatedCharacter final : public engine::Component {
    ENGINE_TYPE(SimulatedCharacter)
public:
    void OnRagdollOn() {}
    void OnSwing() {}
    void OnStrike(int) {}
};

}
