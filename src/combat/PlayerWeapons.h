/*
 * Declares the controller for throwing grenades, which is one of the character's modes, and
 * gathers the headers of the other weapon components behind one include.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "app/GunType.h"
#include "combat/guns/ShotController.h"
#include "combat/guns/WeaponInventory.h"
#include "combat/melee/MeleeWeaponController.h"
#include "player/ICharacterModeProvider.h"
#include "weapons/IWeapon.h"
#include "weapons/PlayerWeaponsComponent.h"

namespace App {

class GrenadeThrowController final : public UpdatablePlayerAgentComponent, public ICharacterModeController {
    ENGINE_TYPE(GrenadeThrowController)
public:
    // The type needs its App:: here, because inside the class the plain name means this method.
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Grenade; }
    bool Running() const override;
    bool Runnable() const;
    void OnThrowGrenade();
    void Run() override;
    void Stop() override;
    GunType SelectedType() const; ///< `Unknown` without one
    int SelectedAmmo() const;
    void SetGrenadeType(App::GunType type);
};

}
