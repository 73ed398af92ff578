#pragma once
#include "engine/core/Event.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class EnemyAgent;

/// On or below an NPC: makes it hostile when the player comes near on foot.
class AttackNearbyPlayer final : public BaseBehaviour {
    ENGINE_TYPE(AttackNearbyPlayer)
public:
    bool IsCloseToPlayer() const { return isCloseToPlayer; }
    void SetIsCloseToPlayer(bool isClose);

    engine::Event<> OnPlayerGotClose, OnPlayerEscape;
    float MinAttackDistance = 20;    ///< metres
    float DistanceCheckInterval = 1; ///< seconds
    bool StopAgroOnDistanceLeave = false;

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override { isCloseToPlayer = false; }
    void OnFrame(float) override;
    void StartAttack();
    void EndAttack();

    bool isCloseToPlayer = false;
    engine::Ref<EnemyAgent> owner;
    DurationTimer distanceCheckTimer;
};

}
