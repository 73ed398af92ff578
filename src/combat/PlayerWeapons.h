#pragma once
#include "agents/AgentComponent.h"
#include "app/GunType.h"
#include "player/ICharacterModeProvider.h"
#include "weapons/IWeapon.h"
#include "weapons/PlayerWeaponsComponent.h"

namespace App {

/// Uses one kind of weapon for its character.
class AgentWeaponController : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(AgentWeaponController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Gun; }
    bool Running() const override { return m_IsRunning; }
    void Run() override;
    void Stop() override;
    /// In each frame.
    void Control(bool attackPressed, bool attackDownPressed, bool isAimingShooting);
    App::GunType GunType() const;           ///< `Unknown` with empty hands
    engine::Ref<IWeapon> GetWeapon() const; ///< nothing with empty hands

    bool m_IsRunning = false;
};

class ShotController final : public AgentWeaponController {
    ENGINE_TYPE(ShotController)
public:
    /// The gun is held as when nobody aims.
    void SetDefaultWeaponHolderValues();

    double LastShootingTime = -1000; ///< game time
};

enum class FightType : int32_t { DoubleKatana = 2 };

class MeleeWeaponController final : public AgentWeaponController {
    ENGINE_TYPE(MeleeWeaponController)
public:
    bool IsInIdleState() const;
    bool IsInAttackState() const;
    bool IsPossibleRotation() const;

    FightType defaultFightType{};
};

class WeaponInventory final : public AgentComponent {
    ENGINE_TYPE(WeaponInventory)
public:
    /// To the next one.
    void SwitchGun();
    void SwitchGrenade();
    /// Into his hands at once, without asking whether he may; `Unknown` for nothing.
    void SwitchToUnarmed(GunType type);
};

class GrenadeThrowController final : public UpdatablePlayerAgentComponent, public ICharacterModeController {
    ENGINE_TYPE(GrenadeThrowController)
public:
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
