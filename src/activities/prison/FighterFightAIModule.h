#pragma once
#include "world/ai/modules/CombatModules.h"

namespace App {

/// The fist fighter of the prison's club. Given a first opponent, it finds each further one itself.
class FighterFightAIModule final : public FightAIModule {
    ENGINE_TYPE(FighterFightAIModule)
public:
    const engine::Ref<engine::Sceneling>& Target() const { return target; }
    void SetTarget(const engine::Ref<engine::Sceneling>& opponent);
    void SetTimeDurations(FightDifficulty difficulty);

private:
    void OnInitialize(const engine::Ref<Agent>&) override { SetTimeDurations(Difficulty); }
    void OnEnable() override;
    void OnUpdate(float deltaTime) override;
    void OnTargetDie();

    FightDifficulty Difficulty = FightDifficulty::Moderate;
    engine::Ref<engine::Sceneling> target;
    engine::Ref<HumanAgent> m_Opponent; ///< on or below the target
};

}
