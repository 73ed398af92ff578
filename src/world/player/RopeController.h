#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/physics/Physics.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class AudioClip;
class AudioSource;
class Body;
class Line;
}

namespace App {

class CharacterRotator;
class PlayerAnimatorHandler;
class RopePullCurve;
class VehicleComponents;

struct RopeResult {
    bool targetReached = false; ///< he has reached a climbable wall
    engine::RayHit hit;
};

/// Shoots a rope at the player's aim point: it pulls him to walls and far targets, and pulls people and small vehicles
/// to him.
class RopeController final : public AgentComponent, public ICharacterModeProvider {
    ENGINE_TYPE(RopeController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Rope; }
    bool Running() const override;
    /// Whether a target in reach is aimed at.
    bool TryFindTargetPosition(engine::RayHit& hit) const;
    void Run(const engine::RayHit& hit);
    void Stop() override;
    /// In each frame.
    RopeResult Control(bool ropePressed, bool isClimbingAllowed);
    /// Added to its speed, as a fraction.
    float GetPullSpeedModifier() const;

    bool FixingRotation = false; ///< his body still turns: do not turn or move it
    float pullToRopeSpeed = 0;   ///< metres a second
    engine::Vector3 particleDir; ///< flight direction

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDespawned() override;
    void OnPhysicsStep(float step) override;
    void PullHimself();
    /// False when it must not be caught.
    bool Catch(const engine::Ref<engine::Collider>& collider);
    bool PullHuman(const engine::Ref<engine::Sceneling>& human);
    void PullVehicle(const engine::Ref<VehicleComponents>& vehicle);
    void Fling(const engine::Ref<VehicleComponents>& vehicle);
    void Turn(engine::Quaternion rotation, const engine::Ref<engine::Sceneling>& pivot);
    void Fly(float step);
    void WatchProgress(float left);
    engine::Vector3 FindWay(engine::Vector3 direction) const;
    engine::Vector3 Tip() const;
    float HitGap() const;

    float maxTargetDistance = 0; ///< metres
    float pullHumanSpeed = 30;   ///< metres a second, as the next
    float pullStreetVehicleSpeed = 10;
    float rotationSpeed = 100; ///< degrees a second
    engine::Held<RopePullCurve> pullCurve;
    engine::Ref<engine::AudioSource> ropeAudioSource; ///< may be missing
    engine::List<engine::Held<engine::AudioClip>> ropeClips;
    engine::Ref<engine::Sceneling> ropeOuterPosition; ///< the hand that shoots it
    engine::Ref<engine::Sceneling> headPosition, bodyCenter;
    engine::Ref<Agent> agent; ///< its skills apply; may be missing

    engine::Ref<PlayerAgent> m_Player;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<CharacterRotator> characterRotator;
    engine::Ref<engine::Line> m_Line;
    engine::RayHit hit;
    engine::Ref<engine::Sceneling> pullingBoneTransform; ///< the target
    engine::Ref<engine::Body> pullingBoneRigidbody;
    float pullRopeStopDistance = 0, pullRopeSpeed = 0;
    engine::Quaternion targetRotation;
    engine::Ref<engine::Sceneling> rotationPoint;
    DurationTimer rotationDelayTimer;
    DurationTimer fakePullTimer;  ///< a vehicle flies by itself
    engine::Vector3 landPosition; ///< where his head goes; zero for none
    bool wasInWater = false;
    float t = 0;                ///< 0..1, from full speed to the landing
    float distance = 0;         ///< metres left
    float m_Nearest = 0;        ///< metres
    DurationTimer m_StuckTimer; ///< since he, or whom he pulls, last came nearer
};

}
