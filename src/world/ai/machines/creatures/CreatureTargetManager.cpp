/*
 * Keeps one living target and a list of others to turn to after it. SetTarget resolves an object
 * to its Health and listens to that; damage events note whom this creature has bitten, and the
 * death event credits the kill and moves on to the next candidate. A target must be let go through
 * RemoveTarget, which takes both listeners off again.
 */
#include "world/ai/machines/creatures/CreatureTargetManager.h"
#include "world/ai/machines/Pursuit.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::Ref, engine::Sceneling;

Ref<Sceneling> CreatureTargetManager::Target() const { return TargetHealth ? TargetHealth->Sceneling() : nullptr; }

void CreatureTargetManager::SetTarget(ObjectRef target) {
    if (!target || HasTarget()) return;
    // A rider replaces the vehicle, and his driver component of the matching type is kept for
    // StopActiveDriver. A vehicle without a driver stands for itself and needs Health of its own.
    if (const auto vehicle = target->FindComponent<VehicleComponents>(); vehicle && vehicle->driver) {
        target = vehicle->driver;
        engine::List<Ref<AbstractVehicleDriver>> drivers;
        target->FindAll(drivers);
        if (const auto* found = drivers.Find([&](const auto& each) { return each->DriverType() == vehicle->type; }))
            driver = *found;
    }
    const auto health = target->FindComponent<Health>();
    if (!health || health->Dead()) return;
    TargetHealth = health;
    health->OnDie().AddUnique(this, &CreatureTargetManager::OnTargetDie);
    health->OnDamage().AddUnique(this, &CreatureTargetManager::OnTargetDamaged);
}

void CreatureTargetManager::ForceSetTarget(const ObjectRef& target) {
    if (HasTarget()) RemoveTarget();
    SetTarget(target);
}

void CreatureTargetManager::RemoveTarget() {
    // Emptied first, so a repeated call finds nothing and returns.
    const auto health = std::exchange(TargetHealth, {});
    if (!health) return;
    health->OnDie().Remove(this, &CreatureTargetManager::OnTargetDie);
    health->OnDamage().Remove(this, &CreatureTargetManager::OnTargetDamaged);
}

void CreatureTargetManager::AddTargetToList(const ObjectRef& target) {
    if (target && target != Target()) targetList.AddUnique(target);
}

Ref<Sceneling> CreatureTargetManager::GetNextTarget() {
    return Pursuit::NearestCandidate(targetList, m_Body->Position());
}

void CreatureTargetManager::ValidateTarget() {
    if (!HasTarget()) return;
    const auto master = Master();
    if (!Target()->IsActive() ||
        (master && Distance(master->Position(), m_Body->Position()) > MAX_TARGET_REACH_DISTANCE))
        RemoveTarget();
}

void CreatureTargetManager::Clean() {
    RemoveTarget();
    targetList.Clear();
}

void CreatureTargetManager::StopActiveDriver(bool kickOut) { Pursuit::StopDriver(driver, kickOut); }

bool CreatureTargetManager::CanReactOnDamage(DamageTypes type) {
    return type == DamageTypes::Punch || type == DamageTypes::Shot || type == DamageTypes::Explosion;
}

void CreatureTargetManager::Engage(const ObjectRef& attacker) {
    // SetTarget does nothing while there is a target, so the attacker has to be queued here.
    if (HasTarget()) AddTargetToList(attacker);
    SetTarget(attacker);
}

void CreatureTargetManager::OnTargetDamaged(float, DamageTypes, const ObjectRef& attacker) {
    if (attacker == m_Body) assistences.AddUnique(TargetHealth);
}

void CreatureTargetManager::OnTargetDie() {
    // Must come before RemoveTarget, which empties TargetHealth. RemoveTarget in turn must come
    // before SetTarget, which would keep the dead target.
    if (assistences.Remove(TargetHealth)) OnBittenTargetDied();
    RemoveTarget();
    SetTarget(GetNextTarget());
}

}
