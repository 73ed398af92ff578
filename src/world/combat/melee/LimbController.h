#pragma once
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/combat/melee/AudioClips.h"
#include "world/population/IResetable.h"

namespace engine {
class Blueprint;
class Collider;
enum class HumanBone : uint8_t;
}

namespace App {

class Poolable;

/// On a severed limb: reports its first touch of the ground.
class FleshTrigger final : public engine::Component {
    ENGINE_TYPE(FleshTrigger)
public:
    bool bPlayed = false;
    engine::Event<const engine::Ref<engine::Collider>&> _OnTriggerEnter;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
};

/// Cuts forearms, shins and the head off an NPC, and runs the endings that take the whole body. Disabled while idle.
class LimbController final : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(LimbController)
public:
    enum class ActionType : int32_t { None, LeperJab };
    using SceneRef = engine::Ref<engine::Sceneling>;

    LimbController();
    ~LimbController() override;

    // An upper arm, a thigh or the neck maps to the limb below it; any other bone is ignored
    void CutBonePart(const SceneRef& boneCutTransform, const SceneRef& aggressor, DamageTypes damageType,
                     bool playFleshGroundHitSounds);
    void CutBonePart(engine::HumanBone boneToCut, const SceneRef& aggressor, DamageTypes damageType,
                     bool playFleshGroundHitSounds, bool displayBoneBlood);
    /// `forceVector` is an impulse on the piece.
    void CutBonePart(engine::HumanBone boneToCut, const SceneRef& aggressor, engine::Vector3 forceVector,
                     DamageTypes damageType, bool playFleshGroundHitSounds, bool displayBoneBlood);

    /// Cuttable, or maps to a cuttable bone.
    static bool IsValidBoneType(engine::HumanBone bone);
    static bool IsCorrectBone(engine::HumanBone bone);
    bool DoesExistBone(engine::HumanBone bone) const { return bool(GetBoneTransform(bone)); }
    bool IsPossibleCutBone(engine::HumanBone bone) const { return IsCorrectBone(bone) && !IsCut(bone); }
    /// He still has his gun hand.
    bool CanShot() const;
    SceneRef GetBoneTransform(engine::HumanBone bone) const;
    bool IsTransformHand(const SceneRef& transform) const;
    bool IsTransformLeg(const SceneRef& transform) const;
    bool IsTransformHead(const SceneRef& transform) const;
    // A bone with exactly one such collider gets a trigger copy of it
    static void AddCapsuleCollider(const SceneRef& bone);
    static void AddSphereCollider(const SceneRef& bone);

    /// Tears every limb off and hides the body, which despawns later.
    void ExplosionDead(const SceneRef& aggressor, DamageTypes damageType);
    /// Adds `strength` to the chest's scale. True if he bursts.
    bool InflateToDead(float strength, const SceneRef& aggressor);
    void StartDeathTimer(float seconds);
    void StartActions(ActionType type, float firstPause, const SceneRef& aggressor);
    ActionType GetActionType() const { return actionType; }
    void TryDoLongScream(bool onlyIfNotPlaying) const;
    void DellayedReset();
    /// Restores all limbs, and returns the pieces to their pools.
    void ResetStates() override;

private:
    struct CutBone {
        SceneRef boneTransform;
        engine::Vector3 boneTransformScale; ///< before the cut
        engine::HumanBone boneType;
    };

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnUpdate(float deltaTime) override;

    bool IsCut(engine::HumanBone bone) const;
    engine::HumanBone BoneOf(const SceneRef& transform) const;
    engine::Held<engine::Blueprint> PieceOf(engine::HumanBone bone) const;
    SceneRef Spawn(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position,
                   engine::Quaternion rotation);
    void Maim(engine::HumanBone bone, DamageTypes damageType);
    void Kill(DamageTypes damageType) const;
    void Burst(const SceneRef& aggressor, DamageTypes damageType);
    void ScaleChest() const;
    void SetBodyShown(bool isShown);
    void DoAction();
    void PlayFleshHitGroundSound(const engine::Ref<engine::Collider>& collider);

    engine::Held<engine::Blueprint> bloodBlueprint; ///< the spray at a cut
    // The loose pieces; a limb without one cannot be cut
    engine::Held<engine::Blueprint> headBlueprint, leftHandBlueprint, rightHandBlueprint, leftLegBlueprint,
        rightLegBlueprint;
    AudioClips groundHitClips;
    float inflateMax = 2;         ///< chest scale at which he bursts
    float dellayTimeToReset = 20; ///< seconds from a burst to the despawn

    engine::List<SceneRef> m_RendererObjects;
    bool m_IsBodyHidden = false;
    engine::List<engine::LifeRef<Poolable>> poolContainer;
    engine::List<CutBone> cutBones;
    SceneRef aggresor; ///< of the last cut or action
    float inflateValue = 1;
    ActionType actionType = ActionType::None;
    DurationTimer dellayedResetTimer, deathTimer, newActionTimer;
};

}
