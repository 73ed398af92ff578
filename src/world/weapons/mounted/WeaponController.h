#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class IWeapon;
class WeaponLauncher;

/// A vehicle's list of weapons, found among its active children, of which one is current.
class WeaponController final : public engine::Component, public IVehicleComponent, public IUpdatableVehicleComponent {
    ENGINE_TYPE(WeaponController)
public:
    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    /// Without a vehicle: the owner is the nearest object with a `Health`.
    void Initialize(const engine::Ref<GameplayDirector>& director);
    void Deinitialize() override {}
    void Spawn() override;
    void Despawn() override {}
    void Update(float deltaTime) override { UpdateController(deltaTime); }
    /// Marks the current launcher active.
    void UpdateController(float deltaTime);

    bool IsSwitchable() const { return WeaponLists.Count() > 1; }
    /// Empty when `CurrentWeapon` is outside the list.
    engine::Ref<IWeapon> GetCurrentWeapon() const;
    void LaunchWeapon();
    /// Makes that weapon current first.
    void LaunchWeapon(int index);
    void SwitchWeapon() { SwitchBy(1); }
    void SwitchToPreviousWeapon() { SwitchBy(-1); }
    void ActivateCurrentWeapon();

    engine::List<engine::Ref<IWeapon>> WeaponLists;
    int CurrentWeapon = 0;

private:
    void InitializeWeapons(const engine::Ref<GameplayDirector>& director, const engine::Ref<engine::Sceneling>& owner);
    void SwitchBy(int step);
    void ArmCurrentWeapon(bool isArmed) const;

    engine::List<engine::Name> TargetTag{engine::Name("Enemy")}; ///< given to every launcher, like the next
    bool ShowCrosshair = false;
    bool HandleWeaponActivation = false; ///< only the current weapon's object is active
    engine::List<engine::Ref<WeaponLauncher>> launchers;
    bool isInitialized = false;
};

}
