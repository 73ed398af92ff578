#pragma once
#include "agents/AgentComponent.h"
#include "app/GunType.h"
#include "weapons/WeaponsComponent.h"

namespace App {

/// What a weapon in a hand tells of itself.
class IWeapon {
public:
    virtual ~IWeapon() = default;
    virtual std::string Name() const = 0;
    virtual std::string ID() const = 0;        ///< of its settings; empty without any
    virtual int Ammo() const = 0;              ///< in the clip
    virtual int ReserveAmmo() const = 0;
    virtual int ClipSize() const = 0;
    virtual App::GunType GunType() const = 0;
};

/// Uses one kind of weapon for its character.
class AgentWeaponController : public AgentComponent {
    ENGINE_TYPE(AgentWeaponController)
public:
    engine::Ref<IWeapon> GetWeapon() const;    ///< nothing with empty hands
};

class ShotController final : public AgentWeaponController { ENGINE_TYPE(ShotController) };
class MeleeWeaponController final : public AgentWeaponController { ENGINE_TYPE(MeleeWeaponController) };

/// The hero's weapons.
class PlayerWeaponsComponent final : public WeaponsComponent { ENGINE_TYPE(PlayerWeaponsComponent) };

class WeaponInventory final : public AgentComponent {
    ENGINE_TYPE(WeaponInventory)
public:
    /// To the next one.
    void SwitchGun();
};

class GrenadeThrowController final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(GrenadeThrowController)
public:
    GunType SelectedType() const;              ///< `Unknown` without one
    int SelectedAmmo() const;
    void SetGrenadeType(App::GunType type);
};

/// What the hero wears over his clothes.
class ExoskeletonComponentBase final : public engine::Component {
    ENGINE_TYPE(ExoskeletonComponentBase)
public:
    bool IsWorn() const;
    std::string Name() const;                  ///< for the player
};

}
