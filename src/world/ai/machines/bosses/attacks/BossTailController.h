#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Event.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class AudioClip;
class BoneChain;
class BoxCollider;
class ClipPlayer;
}

namespace App {

class Boss;
class BossAIController;
class BossAreaDamage;
class Health;

/// A grabbing tail. A person is slammed, carried to the mouth, chewed and spat out; anything else is swung and hurled.
/// The tip follows `IkTarget`, which the tail's own clip moves during the wind-up and the swing.
class BossTailController final : public BaseBehaviour {
    ENGINE_TYPE(BossTailController)
public:
    using TailEvent = engine::Event<const engine::Ref<BossTailController>&>;

    bool CanBeUsed() const { return !possibleTargets.IsEmpty(); }
    bool IsUsed() const { return m_Phase != Phase::Idle; }
    const engine::Ref<BossAreaDamage>& IKTargetAreaDamage() const { return m_AreaDamage; }
    /// False when nothing is in reach, or a victim is held already.
    bool TryUse();
    void ForceRemovePossibleTarget(const engine::Ref<Health>& health);
    /// Ends a grab at any stage and lets the victim go.
    void ResetGrab();

    engine::Event<const engine::Ref<BossTailController>&, const engine::Ref<engine::Sceneling>&> OnStart;
    TailEvent OnEnd, OnEating, OnSpitting;

    float SnapTargetDuration = 0.2f, MoveToMouthDuration = 0.5f, EatingDuration = 0.5f; ///< seconds
    float HealAmount = 200;                                    ///< for the boss, for each person eaten
    float DamageAmount = 100;                                  ///< to the player; others die
    float SpitOutForce = 10;                                   ///< m/s
    float VehicleThrowForce = 20, DistanceThrowMultiplier = 2; ///< their product: m/s for each metre to the aim
    int AnimatorLayerIndex = 0;                                ///< of the boss, faded in while the tail works
    engine::Held<engine::AudioClip> SnapAudio;
    engine::Ref<engine::Sceneling> IkTarget; ///< carries a `BossAreaDamage`
    engine::Ref<engine::Sceneling> MouthPosition;
    engine::Ref<engine::Sceneling> SnappedBonePosition; ///< where a held person's pelvis is
    engine::Ref<engine::BoxCollider> ReachZone;

private:
    enum class Phase { Idle, WindUp, Snap, MoveToMouth, Eating, Swing };

    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override;
    void OnFrame(float deltaTime) override;

    bool IsPrey(const engine::Ref<Health>& health) const;
    void AddPossibleTarget(const engine::Ref<Health>& health);
    void RemoveDeadTargets();
    void Revalidate();
    void Begin(Phase phase, float seconds);
    void PlayClip(Phase phase);
    void StartSnap();
    void UpdatePhase();
    void FinishPhase();
    void MoveTipTowards(engine::Vector3 goal, float duration);
    void CompleteSnap();
    void StartEating();
    void FinishEating();
    void StartSwing();
    void Hurl();
    void Fade(float weight, float deltaTime);

    engine::Ref<Boss> m_Boss;
    engine::Ref<BossAIController> m_Controller;
    engine::Ref<engine::ClipPlayer> m_ClipPlayer;
    engine::Ref<engine::BoneChain> m_Chain; ///< its weight blends between the tail's own pose and the IK target
    engine::Ref<BossAreaDamage> m_AreaDamage;
    engine::Vector3 m_IkRestPosition; ///< local
    engine::List<engine::Ref<Health>> possibleTargets;

    Phase m_Phase = Phase::Idle;
    DurationTimer m_PhaseTimer;
    engine::Ref<Health> m_Victim;
    engine::Ref<engine::Body> m_Pelvis;
    bool m_IsHuman = false;
    engine::Vector3 m_MoveStart; ///< of the tip
    BodyHold m_Hold;
};

}
