/*
 * Passes a weapon's life cycle on to its attachments through virtual hooks and keeps the weapon
 * and owner references that those hooks read. `AimShot` uses the hooks to choose a muzzle, then
 * turns it towards the AI's target on a timer.
 */
#include "world/weapons/WeaponPart.h"
#include "engine/core/Describe.h"
#include "world/ai/IAIEntityBT.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/mounted/WeaponLauncher.h"

ENGINE_DESCRIBE(App::WeaponPart) {}
ENGINE_DESCRIBE(App::AimShot) { ENGINE_FIELD(AimLate); }
ENGINE_DESCRIBE(App::OffHandWeapon) { ENGINE_FIELD(m_ProjectilePosition); }

namespace App {

using engine::Ref;

void WeaponPart::Initialize(const Ref<WeaponBase>& weapon) {
    m_Weapon = weapon;
    OnInitalize(weapon);
}

void WeaponPart::Deinitialize() {
    OnDeinitalize();
    m_Owner = {};
}

void WeaponPart::WeaponAssigned(const Ref<Agent>& owner) {
    m_Owner = owner;
    OnWeaponAssigned(owner);
}

// The hook runs with `m_Owner` already empty, whereas `Deinitialize` clears it after its hook.
void WeaponPart::WeaponRemoved() {
    m_Owner = {};
    OnWeaponRemoved();
}

void AimShot::OnWeaponArm() { SetEnabled(!AgentExtensions::IsPlayer(m_Owner)); }

void AimShot::OnWeaponAssigned(const Ref<Agent>& owner) {
    aiEntityBT = owner.As<IAIEntityBT>();
    isValid = aiEntityBT && !AgentExtensions::IsPlayer(owner);
    if (!isValid) return;
    if (const auto firearm = m_Weapon.As<FirearmWeapon>()) projectileOuter = firearm->AttackPosition();
    if (const auto launcher = m_Weapon.As<WeaponLauncher>(); launcher && launcher->ProjectilePositions().Count() > 0)
        projectileOuter = launcher->ProjectilePositions()[0];
    time = AimLate;
}

void AimShot::OnFrame(float deltaTime) {
    if (!isValid) return;
    // With `AimLate` at 0.3 and frames of 0.2 s, `time` goes 0.3, 0.1, -0.1 and the muzzle turns
    // on the second frame. The reset drops the overshoot of 0.1.
    time -= deltaTime;
    if (time > 0) return;
    time = AimLate;
    target = aiEntityBT->GetTarget();
    const auto aimPoint = target ? target->TargetPosition() : nullptr;
    if (aimPoint && projectileOuter) projectileOuter->LookAt(aimPoint->Position());
}

}
