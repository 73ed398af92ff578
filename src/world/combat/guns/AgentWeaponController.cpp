/*
 * Base behaviour for controllers tied to the weapon in hand. Run and Stop set the running flag
 * before they call the subclass hook, so a hook that asks Running already sees the new state. Run
 * also enables the component first, and Control reaches the subclass only after initialization.
 * Weapon queries go through CurrentWeapon, which gives null before initialization or without a
 * weapons component.
 */
#include "world/combat/guns/AgentWeaponController.h"
#include "engine/core/Describe.h"
#include "foundation/records/GunType.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE_ENUM(App::FightType) { type.values = {{"Unarmed", 0}, {"Hammer", 1}, {"DoubleKatana", 2}}; }
ENGINE_DESCRIBE(App::AgentWeaponController) {
    ENGINE_FIELD(defaultFightType);
    ENGINE_FIELD(defaultWeapon);
}

namespace App {

using engine::Ref;

void AgentWeaponController::OnInitialize(const Ref<Agent>& agent) {
    m_WeaponsComponent = agent->GetAgentComponent<WeaponsComponent>();
    isPlayer = AgentExtensions::IsPlayer(agent);
}

void AgentWeaponController::Run() {
    m_IsRunning = true;
    SetEnabled(true);
    OnRun();
}

void AgentWeaponController::Stop() {
    m_IsRunning = false;
    OnStop();
}

void AgentWeaponController::Control(bool attackPressed, bool attackDownPressed, bool isAimingShooting) {
    if (isInitialized) OnControl(attackPressed, attackDownPressed, isAimingShooting);
}

Ref<WeaponBase> AgentWeaponController::CurrentWeapon() const {
    return isInitialized && m_WeaponsComponent ? m_WeaponsComponent->CurrentWeapon() : Ref<WeaponBase>();
}

Ref<IWeapon> AgentWeaponController::GetWeapon() const { return CurrentWeapon().As<IWeapon>(); }

GunType AgentWeaponController::CurrentWeaponType() const {
    const auto weapon = CurrentWeapon();
    return weapon ? weapon->GetGunType() : App::GunType::Unknown;
}

void AgentWeaponController::SetDefaultWeaponShown(bool isShown) const {
    // Comparing with the model's own active flag skips calls that would change nothing; with
    // Unarmed or without a model this does nothing.
    if (defaultFightType != FightType::Unarmed && defaultWeapon && defaultWeapon->IsActiveSelf() != isShown)
        defaultWeapon->SetActive(isShown);
}

}
