#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Particles;
}

namespace App {

class Boss;
class BossBlackboard;
class BossTailController;

/// Starts all tails of a boss together, and ends the tail attack when none is busy.
class BossTailsManager final : public engine::Component {
    ENGINE_TYPE(BossTailsManager)
public:
    using Tail = engine::Ref<BossTailController>;

    void Initialize(const engine::Ref<Boss>& owner, BossBlackboard& blackboard);
    const engine::List<Tail>& Tails() const { return m_Tails; }
    bool CanUse() const;
    bool IsUsed() const { return bool(ActiveTail()); }
    /// The first that holds a victim.
    Tail ActiveTail() const;
    void Use();
    /// Before the boss dies or goes: a held vehicle is its child, and would go with it.
    void ReleaseVictims();

    engine::Event<const Tail&, const engine::Ref<engine::Sceneling>&> OnAttackStart;
    engine::Event<const Tail&> OnEating, OnAttackEnd;

private:
    void OnFrame(float) override;
    void OnTailStart(const Tail& tail, const engine::Ref<engine::Sceneling>& victim) {
        OnAttackStart.Raise(tail, victim);
    }
    void OnTailEating(const Tail& tail);
    void OnTailSpitting();
    void OnTailEnd(const Tail& tail);

    engine::Ref<engine::Particles> eatingBloodParticles; ///< may be missing
    engine::Ref<Boss> m_Owner;
    BossBlackboard* m_Blackboard = nullptr; ///< of the controller on the same object
    engine::List<Tail> m_Tails;
};

}
