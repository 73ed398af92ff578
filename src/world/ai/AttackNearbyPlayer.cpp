/*
 * Measures the distance to the player at intervals and turns changes into two events, to which the
 * script itself listens to start and end the aggression. A player who gets into a vehicle counts
 * as escaped, however near he is.
 */
#include "world/ai/AttackNearbyPlayer.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::AttackNearbyPlayer) {
    ENGINE_FIELD(MinAttackDistance);
    ENGINE_FIELD(DistanceCheckInterval);
    ENGINE_FIELD(StopAgroOnDistanceLeave);
}

namespace App {

void AttackNearbyPlayer::OnObjectCreated() {
    owner = FindInParents<EnemyAgent>(true);
    OnPlayerGotClose.Add(this, &AttackNearbyPlayer::StartAttack);
    OnPlayerEscape.Add(this, &AttackNearbyPlayer::EndAttack);
    distanceCheckTimer.Run(DistanceCheckInterval);
}

void AttackNearbyPlayer::OnFrame(float) {
    // The timer isn't restarted while the owner is not spawned, so the check isn't put off by
    // another interval after the spawn.
    if (!distanceCheckTimer.Done() || !owner->IsSpawned()) return;
    distanceCheckTimer.Run(DistanceCheckInterval);
    const auto player = owner->GameplayDirector()->Player();
    SetIsCloseToPlayer(player && Distance(player->Position(), Position()) < MinAttackDistance &&
                       !player->IsSittingInAnyVehicle());
}

void AttackNearbyPlayer::SetIsCloseToPlayer(bool isClose) {
    // Raises an event only on a change, so repeated checks at close range don't set the aggression
    // again.
    if (std::exchange(isCloseToPlayer, isClose) != isClose) (isClose ? OnPlayerGotClose : OnPlayerEscape).Raise();
}

void AttackNearbyPlayer::StartAttack() {
    owner->TargetsManager()->SetAggression(owner->GameplayDirector()->Player(), AggressionType::Threatening, 0);
}

void AttackNearbyPlayer::EndAttack() {
    if (StopAgroOnDistanceLeave) owner->TargetsManager()->Clear();
}

}
