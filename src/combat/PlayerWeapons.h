#pragma once
#include "agents/AgentComponent.h"
#include "app/GunType.h"
#include "player/ICharacterModeProvider.h"
#include "weapons/WeaponsComponent.h"

namespace App {

/// What a weapon in a hand tells of itself.
class IWeapon {
public:
    virtual ~IWeapon() = default;
    virtual std::string Name() const = 0;
    virtual std::string ID() const = 0; ///< of its settings; empty without any
    virtual int Ammo() const = 0;       ///< in the clip
    virtual int ReserveAmmo() const = 0;
    virtual int ClipSize() const = 0;
    virtual App::GunType GunType() const = 0;
};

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

/// The hero's weapons.
class PlayerWeaponsComponent final : public WeaponsComponent {
    ENGINE_TYPE(PlayerWeaponsComponent)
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

/// What the hero wears over his clothes.
class ExoskeletonComponentBase final : public engine::Component {
    ENGINE_TYPE(ExoskeletonComponentBase)
public:
    bool IsWorn() const;
    std::string Name() const; ///< for the player
};

}
