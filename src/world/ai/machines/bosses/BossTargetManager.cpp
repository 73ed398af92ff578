/*
 * Keeps one current target and a list of candidates fed by the boss's attackers. Damage and death
 * events change the target at once, while `ValidateTarget` drops one that is gone, has outlasted
 * its time or has changed vehicles. Most removals leave the boss without a target until the next
 * validation picks one. Health listeners are removed when a target is dropped, and `Clean` goes
 * through all targets used so far.
 */
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "engine/physics/Body.h"
#include "foundation/app/Tags.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WreckDestroyer.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::Ref;

BossTargetManager::BossTargetManager(const Ref<Boss>& boss) : boss(boss) { ListenToBoss(); }

void BossTargetManager::ListenToBoss() {
    // `AddUnique` lets this be called again without handling an event twice.
    boss->Health()->OnDamage().AddUnique(this, &BossTargetManager::BossOnDamage);
    boss->Health()->OnDie().AddUnique(this, &BossTargetManager::BossOnDie);
}

Ref<engine::Sceneling> BossTargetManager::Target() const { return TargetHealth ? TargetHealth->Sceneling() : nullptr; }

Ref<engine::Sceneling> BossTargetManager::DriversVehicle() const {
    return driver && driver->Vehicle() ? driver->Vehicle()->Sceneling() : nullptr;
}

bool BossTargetManager::IsPlayers(const Ref<Health>& health) const {
    return boss->Player() && health == boss->Player()->Health();
}

void BossTargetManager::SetTarget(ObjectRef target) {
    if (!target) return;
    const auto vehicle = target->FindComponent<VehicleComponents>();
    engine::List<Ref<AbstractVehicleDriver>> drivers;
    (vehicle && vehicle->driver ? vehicle->driver : target)->FindAll(drivers);
    // Only a driver who has a vehicle counts; on foot the target stays the person.
    const auto* driving = drivers.Find([](const auto& each) { return bool(each->Vehicle()); });
    driver = driving ? *driving : nullptr;
    if (driver) target = DriversVehicle();

    const auto health = target->FindComponent<Health>();
    if (!health || health->Dead()) return;
    const bool isPlayers = IsPlayers(health) || (driver && driver->IsPlayer());
    // Somebody else gets 4 seconds from each call. Choosing the player starts no countdown, but
    // restarts one that is running.
    if (!isPlayers || attackNPCTargetDuration.Running()) attackNPCTargetDuration.Run(MAX_TIME_ATTACK_NONPLAYER);
    TargetHealth = health;
    TargetVehicle = vehicle;
    TargetRigidbody = target->FindComponent<engine::Body>();
    health->OnDie().AddUnique(this, &BossTargetManager::OnTargetDie);
    health->OnDamage().AddUnique(this, &BossTargetManager::OnTargetDamaged);
    TargetAgent = target->FindComponent<Agent>();
    if (TargetAgent) TargetAgent->Despawned().AddUnique(this, &BossTargetManager::TargetAgent_Despawned);
    usedTargets.AddUnique(health);
}

void BossTargetManager::StopListening(const Ref<Health>& health) {
    if (!health) return;
    health->OnDie().RemoveAll(this);
    health->OnDamage().RemoveAll(this);
}

void BossTargetManager::DropTarget() {
    StopListening(std::exchange(TargetHealth, {}));
    TargetRigidbody = {};
    usedTargets.RemoveAll([](const Ref<Health>& health) { return !health; });
}

void BossTargetManager::RemoveTarget(bool pickNext) {
    // Read before `DropTarget`, which clears the health that `HasTarget` looks at.
    const bool hadTarget = HasTarget();
    DropTarget();
    if (pickNext || !hadTarget) SetTarget(GetNextTarget());
}

void BossTargetManager::ValidateTarget() {
    const ObjectRef target = Target();
    if (!target || !target->IsActive() || target == boss->Sceneling()) return RemoveTarget(false);
    // The time limit does not apply while the target is the player on foot.
    if (attackNPCTargetDuration.Done() && !IsPlayers(TargetHealth)) {
        attackNPCTargetDuration.Stop();
        return RemoveTarget(false);
    }
    // The driver now uses another vehicle than the one under attack. The old target is dropped
    // first, then the new vehicle becomes both candidate and target.
    if (const ObjectRef vehicle = DriversVehicle(); vehicle && vehicle != target) {
        RemoveTarget(false);
        AddTargetToList(vehicle);
        return SetTarget(vehicle);
    }
    // A vehicle that its driver has left is no longer worth attacking.
    if (TargetVehicle && !TargetVehicle->driver) RemoveTarget(false);
}

Ref<engine::Sceneling> BossTargetManager::GetNextTarget() {
    const auto player = boss->Player();
    if (!player) return {};
    // The player joins the candidates at each pick, so he competes with the attackers by distance.
    AddTargetToList(player->Sceneling());
    targetList.RemoveAll([](const ObjectRef& candidate) {
        return candidate && (candidate->Tag() == Tags::Boss || candidate->FindComponent<WreckDestroyer>());
    });
    if (const auto nearest = Pursuit::NearestCandidate(targetList, boss->Position())) return nearest;
    // Reached when no candidate qualifies; a player in a vehicle is then represented by it.
    if (!player->PlayerController()) return {};
    const auto vehicle = player->PlayerController()->GetUsedVehicle();
    return vehicle ? vehicle->Sceneling() : player->Sceneling();
}

void BossTargetManager::AddTargetToList(const ObjectRef& target) {
    if (target && target != Target() && Target() != boss->Sceneling() && target->Tag() != Tags::Boss)
        targetList.AddUnique(target);
}

void BossTargetManager::Clean() {
    StopListening(boss->Health());
    DropTarget();
    // The list is emptied by the exchange before the listeners are removed from its entries.
    for (const auto& health : std::exchange(usedTargets, {})) StopListening(health);
    targetList.Clear();
}

void BossTargetManager::StopActiveDriver(bool isKickOut) { Pursuit::StopDriver(driver, isKickOut); }

// --- Events

void BossTargetManager::BossOnDamage(float, DamageTypes, const ObjectRef& aggressor) {
    if (!aggressor) return;
    AddTargetToList(aggressor);
    // While there is a player, an attacker only becomes a candidate; without one, the boss turns
    // on him at once.
    if (!boss->PlayerObject()) SetTarget(aggressor);
}

void BossTargetManager::OnTargetDamaged(float, DamageTypes, const ObjectRef& aggressor) {
    // `AddUnique` fails for a target already noted, so only the boss's first damage to it gets
    // past here. That one hit is enough to send the boss back to the player.
    if (!boss || aggressor != boss->Sceneling() || !TargetHealth || !assistences.AddUnique(TargetHealth)) return;
    if (!IsPlayers(TargetHealth)) SetTarget(boss->PlayerObject());
}

void BossTargetManager::OnTargetDie() {
    if (!boss) return;
    // Counts as a kill only if the boss had damaged this target. It must come before
    // `RemoveTarget`, which clears `TargetHealth`.
    if (assistences.Remove(TargetHealth)) boss->RegisterKill();
    RemoveTarget(true);
}

void BossTargetManager::TargetAgent_Despawned(const Ref<Agent>& agent) {
    if (!agent) return;
    if (agent->Sceneling() == Target()) RemoveTarget(false);
    // The agent may have stopped being the target long ago, so its listener is removed either way.
    agent->Despawned().RemoveAll(this);
}

}
