#pragma once
#include "world/characters/AgentComponent.h"
#include "world/combat/melee/FightMovementHandler.h"

namespace App {

class AnimationSimulator;
struct FightHitDefinition;
class HitResolver;
class IDamageBlocker;

/// The victim's side of a fist fight: plays the reaction to a hit, or the victim's part of a grab, and falls when that
/// says so.
class HitHandler final : public UpdatableAgentComponent {
    ENGINE_TYPE(HitHandler)
public:
    /// True when the hit was taken: the attacker then applies its damage.
    bool HandleHit(const FightHitDefinition& hit, const engine::Ref<engine::Sceneling>& aggressor);
    /// His chest gives way to a shot for an instant, in whatever he does. Only the picture changes.
    void Flinch(engine::Vector3 way);
    // The victim's part of a grab, at once
    void RunCustomMovement(std::string_view tid);
    void RunCustomMovement(const FightMovementDefinition& move);
    /// Back to standing; a queued reaction still starts.
    void Interrupt();
    void Clear();
    bool MustExit() const { return !hitMovementDefinition && movementHandler.MustExit(); }
    /// A reaction runs or is queued.
    bool Running() const { return movementHandler.Definition() || hitMovementDefinition; }
    bool RunningKinematic() const { return movementHandler.IsKinematic(); }
    /// The running or queued reaction ends in a ragdoll.
    bool WillRagdoll() const;
    bool IsInjuryBlocked(float damage) const;
    void SetExtraVelocity(engine::Vector3 velocity) const;
    const FightMovementHandler& GetMovementHandler() const { return movementHandler; }

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnRespawned() override { Clear(); }
    void OnDespawned() override {
        Clear();
        m_FlinchAxis = {};
    }
    void OnUpdate(float deltaTime) override;
    void OnLateFrame(float deltaTime) override;

    /// For an owner who climbs, glides, flies, swims or hangs on a rope; false for anybody else.
    bool TryKnockOutOfMovementMode() const;
    void Ragdollize(float deltaTime);
    void UpdateFlinch(float deltaTime);
    void OnAnimationChange(FightMovementHandler::Animation old, FightMovementHandler::Animation next);

    engine::List<engine::Ref<IDamageBlocker>> damageBlockers;
    engine::Ref<HitResolver> hitResolver;               ///< without one in the scene, hits show no reaction
    engine::Ref<AnimationSimulator> animationSimulator; ///< may be missing
    FightMovementHandler movementHandler;
    const FightMovementDefinition* hitMovementDefinition = nullptr; ///< starts in the next update
    engine::Vector3 ragdollDirection;                               ///< the push of the last stagger, m/s
    engine::Vector3 m_FlinchAxis;                                   ///< zero when he does not flinch
    float m_FlinchSide = 1;                                         ///< 1 or -1
    float m_SinceFlinch = 0;                                        ///< seconds
};

}
