#pragma once
#include "engine/core/Event.h"
#include "engine/math/Vector.h"

namespace engine {
class Sceneling;
}

namespace App {

enum class GunType : int32_t;
class Agent;
class GameplayDirector;
class Health;
class WeaponBase;
class WeaponSettingsItem;
enum class DamageTypes : int32_t;

/// What other systems ask of any weapon. `WeaponBase` is its only implementation.
class IWeaponBase {
public:
    using ReturnToCache = std::function<void(const engine::Ref<WeaponBase>&)>;

    virtual ~IWeaponBase() = default;
    virtual engine::Ref<App::GameplayDirector> GameplayDirector() const = 0;
    /// Empty while the weapon is cached or mounted on a vehicle.
    virtual engine::Ref<Agent> AgentOwner() const = 0;
    virtual engine::Ref<WeaponSettingsItem> Settings() const = 0;
    /// One-time set-up; later calls are ignored. `settings` and `returnToCache` may be empty.
    virtual void Initialize(const engine::Ref<WeaponSettingsItem>& settings,
                            const engine::Ref<App::GameplayDirector>& director, ReturnToCache returnToCache) = 0;
    /// Sets an owner that is not an agent, such as a vehicle.
    virtual void SetOwner(const engine::Ref<engine::Sceneling>& owner) = 0;
    virtual DamageTypes GetDamageType(const engine::Ref<Health>& health) const = 0;
    virtual float GetDamage(const engine::Ref<Health>& health) const = 0;
    virtual engine::Ref<engine::Sceneling> GetSceneling() const = 0;
    virtual GunType GetGunType() const = 0;
    /// Localized.
    virtual std::string GetGunName() const = 0;
    virtual bool IsArmed() const = 0;
};

/// Ammunition and shooting: how controllers, the inventory and vehicle weapon lists drive a weapon.
/// Derive from `WeaponAdapter` rather than implementing all of it.
class IWeapon : public virtual IWeaponBase {
public:
    using Callback = engine::Listener<>;

    /// Metres.
    virtual float Range() const = 0;
    virtual engine::Ref<engine::Sceneling> AttackPosition() const = 0;
    /// Keeps firing while the trigger is held.
    virtual bool IsAutomat() const = 0;
    /// Turns the muzzles towards a world position.
    virtual void FocusMissileOuterTo(engine::Vector3 target) = 0;
    /// Called in every frame in which a shot is requested; the weapon decides whether it fires.
    virtual void Shoot() = 0;
    /// The left hand's IK target; may be empty.
    virtual engine::Ref<engine::Sceneling> GetLeftHandPosition() const = 0;
    virtual void RegisterOnShot(const Callback& callback) = 0;
    virtual void UnregisterOnShot(const Callback& callback) = 0;
    virtual void RegisterOnReload(const Callback& callback) = 0;
    virtual void UnregisterOnReload(const Callback& callback) = 0;
    /// Rounds in the clip.
    virtual int GetAmmo() const = 0;
    virtual void SetAmmo(int ammo) = 0;
    virtual void SetAmmoReserve(int reserve) = 0;
    virtual int GetAmmoReserve() const = 0;
    virtual int GetClipSize() const = 0;
    /// The reserve that a new weapon comes with.
    virtual int GetAmmoCommonReserve() const = 0;
    virtual bool Shooting() const = 0;
};

}
