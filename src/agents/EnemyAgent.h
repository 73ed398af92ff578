#pragma once
#include "agents/HumanAgent.h"

namespace App {

class TargetsManager;
class WeaponBase;

/// A human that acts by itself.
class EnemyAgent : public HumanAgent {
    ENGINE_TYPE(EnemyAgent)
public:
    /// What it holds in its hands.
    engine::Ref<WeaponBase> CurrentWeapon() const;
    bool IsGrounded() const override;
    /// A quest needs it, and nobody is to be its target.
    bool IsProtectedByQuest() const;
    App::TargetsManager* TargetsManager() const;
};

class CopEnemyAgent : public EnemyAgent { ENGINE_TYPE(CopEnemyAgent) };
/// Guards a place of a quest, and fights gangsters there.
class CopQuestGuardAgent final : public CopEnemyAgent { ENGINE_TYPE(CopQuestGuardAgent) };
class GangsterEnemyAgent final : public EnemyAgent { ENGINE_TYPE(GangsterEnemyAgent) };
class CivilianEnemyAgent final : public EnemyAgent { ENGINE_TYPE(CivilianEnemyAgent) };
class RescuerEnemyAgent final : public EnemyAgent { ENGINE_TYPE(RescuerEnemyAgent) };

}
