#pragma once
#include "foundation/records/FightDifficulty.h"
#include "world/characters/EnemyAgent.h"

namespace App {

class FighterFightAIModule;

/// A computer fighter. Its orders stand in its blackboards, from which its behaviour tree reads them; a template
/// without a tree gets them passed on to its `FighterFightAIModule`.
class PrisonFighterAgent final : public EnemyAgent {
    ENGINE_TYPE(PrisonFighterAgent)
public:
    void SetDifficulty(FightDifficulty difficulty);
    /// Only a ready fighter attacks.
    void SetReady(bool isReady);
    /// Where it walks until it is ready; zero for nowhere.
    void SetDestination(engine::Vector3 destination);
    void SetOpponent(const engine::Ref<Agent>& opponent);
    engine::Ref<IAttackableObject> Opponent() const;

private:
    void OnInitialized() override;
    void OnUpdate(float deltaTime) override;
    void OnDespawn() override;
    bool CanBeScared(const TargetData&) override { return false; }
    void ResetBlackboards() override;

    engine::Ref<FighterFightAIModule> m_FightModule; ///< may be missing
    bool m_IsReady = false;
};

}
