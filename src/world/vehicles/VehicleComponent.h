#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "world/vehicles/IVehicleComponent.h"

namespace App {

class AbstractVehicleDriver;
class GameplayDirector;

/// A part that the hub ticks once a frame while the vehicle is spawned.
class IUpdatableVehicleComponent {
public:
    virtual ~IUpdatableVehicleComponent() = default;
    virtual void Update(float deltaTime) = 0;
};

/// A part that is told when a character takes or leaves the vehicle.
class IDriverable {
public:
    virtual ~IDriverable() = default;
    virtual void DriverEntering(const engine::Ref<AbstractVehicleDriver>& driver) = 0;
    virtual void DriverEntered(const engine::Ref<AbstractVehicleDriver>& driver) = 0;
    virtual void DriverExiting(const engine::Ref<AbstractVehicleDriver>& driver) = 0;
    virtual void DriverExited(const engine::Ref<AbstractVehicleDriver>& driver) = 0;
};

/// The AI of a street vehicle that can follow the player.
class IFollowingVehicle {
public:
    virtual ~IFollowingVehicle() = default;
    virtual bool FollowingPlayer() const = 0;
    virtual void SetFollowingPlayer(bool isFollowing) = 0;
};

/// The base of a vehicle's parts: override the hooks you need.
class VehicleComponent : public BaseBehaviour, public IVehicleComponent {
    ENGINE_TYPE(VehicleComponent)
public:
    void Initialize(const engine::Ref<VehicleComponents>& hub) override;
    void Deinitialize() override { OnDeinitialize(); }
    void Spawn() override { OnSpawn(); }
    void Despawn() override { OnDespawn(); }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawn() {}
    virtual void OnDespawn() {}

    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<VehicleComponents> vehicle;
    bool isInitialized = false; ///< never cleared
};

class UpdatableVehicleComponent : public VehicleComponent, public IUpdatableVehicleComponent {
    ENGINE_TYPE(UpdatableVehicleComponent)
public:
    void Update(float deltaTime) final {
        if (IsActiveAndEnabled()) OnUpdate(deltaTime);
    }

protected:
    virtual void OnUpdate(float) {}
};

class DriverableVehicleComponent : public VehicleComponent, public IDriverable {
    ENGINE_TYPE(DriverableVehicleComponent)
public:
    void DriverEntering(const engine::Ref<AbstractVehicleDriver>&) override {}
    void DriverEntered(const engine::Ref<AbstractVehicleDriver>&) override {}
    void DriverExiting(const engine::Ref<AbstractVehicleDriver>&) override {}
    void DriverExited(const engine::Ref<AbstractVehicleDriver>&) override {}
};

/// A part that reacts to one kind of driver only. Override the hooks without arguments: `Driver` is set in them.
template <class T>
class DriverableVehicleComponentOf : public DriverableVehicleComponent {
public:
    void DriverEntering(const engine::Ref<AbstractVehicleDriver>& driver) final {
        if (Take(driver)) DriverEntering();
    }
    void DriverEntered(const engine::Ref<AbstractVehicleDriver>& driver) final {
        if (Take(driver)) DriverEntered();
    }
    void DriverExiting(const engine::Ref<AbstractVehicleDriver>& driver) final {
        if (Take(driver)) DriverExiting();
    }
    void DriverExited(const engine::Ref<AbstractVehicleDriver>&) final {
        if (Driver) DriverExited();
        Driver = {};
    }

protected:
    virtual void DriverEntering() {}
    virtual void DriverEntered() {}
    virtual void DriverExiting() {}
    virtual void DriverExited() {}

    engine::Ref<T> Driver;

private:
    template <class Base>
    bool Take(const engine::Ref<Base>& driver) {
        Driver = driver.template As<T>();
        return bool(Driver);
    }
};

}
