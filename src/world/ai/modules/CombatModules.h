#pragma once
#include "foundation/records/FightDifficulty.h"
#include "world/ai/AttackRhythm.h"
#include "world/ai/modules/WalkModules.h"

namespace App {

class ITargetManager;
class VehicleComponents;

enum class FightAILevel : int32_t { Lame, Gangster };

/// Fights the player with bare hands, and pulls him out of a stopped vehicle.
class FightAIModule : public AIModule {
    ENGINE_TYPE(FightAIModule)
protected:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float deltaTime) override;

    void BeginFight(const engine::Ref<engine::Sceneling>& opponent);
    /// One tick on foot: closes in, faces the opponent and presses attack in the rhythm.
    void Brawl(const HumanAgent& opponent, float deltaTime);

    AttackRhythm m_Rhythm;

private:
    void OnStartCombo() { m_Rhythm.OnStartCombo(); }
    void PullOut(const engine::Ref<VehicleComponents>& vehicle);

    FightAILevel fightAILevel = FightAILevel::Lame;
    DurationTimer openDoorsTimer;
};

/// Closes in until the scanner has a clear shot, then stands and fires.
class ShotAIModule final : public AIModule {
    ENGINE_TYPE(ShotAIModule)
public:
    static constexpr float ShootableDistance = 17; ///< metres

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float) override;
    engine::Ref<engine::Sceneling> GetTarget() const;

    float shotInterval = 1; ///< seconds between two presses of the trigger
    DurationTimer shotTimer;
};

}
