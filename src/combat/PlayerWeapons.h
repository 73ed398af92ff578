#pragma once
#include "app/GunType.h"
#include "engine/scene/Component.h"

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

class AgentWeaponController final : public engine::Component {
    ENGINE_TYPE(AgentWeaponController)
public:
    engine::Ref<IWeapon> GetWeapon() const;    ///< nothing with empty hands
};

class WeaponInventory final : public engine::Component {
    ENGINE_TYPE(WeaponInventory)
public:
    /// To the next one.
    void SwitchGun();
};

class GrenadeThrowController final : public engine::Component {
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
