#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace App {

class Agent;
class ExoskeletonRoboHands;
class VehicleComponents;

/// The values of the upper tentacles, so one parameter of the hero's animator serves both exoskeletons.
enum class RoboHandID : int32_t { Left = 3, Right = 4 };

/// One robot hand. Early in a punch it sweeps a box ahead of its fist and hits each thing in it once.
class ExoskeletonRoboHand final : public engine::Component {
    ENGINE_TYPE(ExoskeletonRoboHand)
public:
    void Initialize(const engine::Ref<ExoskeletonRoboHands>& exoskeletonRoboHands);
    /// Both end the punch.
    void Restart() { EndAttack(); }
    void Release() { EndAttack(); }
    bool Attack();
    void OnUpdate(float deltaTime);
    void OnFixedUpdate();

    RoboHandID ID() const { return m_RoboHandID; }
    const engine::Ref<engine::Sceneling>& Fist() const { return m_Fist; }
    bool IsRunningAttack() const { return m_IsRunningAttack; }
    bool IsUse() const { return m_IsRunningAttack; }
    bool IsEffectiveAttack() const { return m_IsEffectiveAttack; }

private:
    void SetIsRunningAttack(bool isRunning);
    void StartAttack();
    void EndAttack();
    void EndEffectiveAttack();
    void TryApplyDamage();
    void TryDeformableDamage(const engine::Ref<engine::Collider>& collider);
    void TryApplyDamageToVehicle(const engine::Ref<VehicleComponents>& vehicleComponents);
    void TryApplyDamageEnemy(const engine::Ref<Agent>& victim);
    /// Hurts an enemy and sends him flying; false for others.
    bool Fell(const engine::Ref<Agent>& victim);
    void PlayImpactAudioClip(bool isHuman);
    engine::Vector3 AwayFromHero(const engine::Ref<engine::Sceneling>& target) const;

    engine::Ref<engine::Sceneling> m_Fist;
    RoboHandID m_RoboHandID = RoboHandID::Left;
    engine::Ref<engine::AudioSource> m_AudioSource;
    float m_EffectiveAttackTime = 0.5f;                     ///< seconds from the start of a punch in which it hits
    engine::Vector3 m_BoxRaycastHalfSize{0.5f, 0.5f, 0.5f}; ///< metres

    engine::Ref<ExoskeletonRoboHands> m_ExoskeletonRoboHands;
    engine::List<engine::Ref<engine::Sceneling>> m_TempTargets;        ///< people and vehicles hit by this punch
    engine::List<engine::Ref<engine::Collider>> m_TempTargetColliders; ///< dented or broken by it
    float m_RunningAttackTime = 0;                                     ///< seconds of this punch
    bool m_IsRunningAttack = false;
    bool m_IsEffectiveAttack = false;
};

}
