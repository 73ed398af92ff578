#pragma once
#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace App {

class AbstractVehicleDriver;
class CarDriver;
class VehicleComponents;

/// Queries about the hero's state, for screens and helpers.
class PlayerMonitor final : public engine::Component {
    ENGINE_TYPE(PlayerMonitor)
public:
    float GetDistance(engine::Vector3 from) const; ///< metres
    bool IsSittingInAnyVehicle() const;
    bool IsSittingInOpenableVehicle() const;
    /// The one he uses, or is entering or leaving.
    engine::Ref<VehicleComponents> GetVehicle() const;
    template <class T>
    engine::Ref<T> GetDriver() const {
        for (const auto& driver : drivers)
            if (const auto found = driver.template As<T>()) return found;
        engine::Log::Error("Driver '{0}' not found on Player", T::StaticType().Name());
        return {};
    }

    // Of the car he drives; false without one.
    bool UsingClownCar() const;
    bool UsingFiretruck() const;
    bool UsingGarbageTruck() const;
    bool canPitchforkUp() const;
    bool canPitchforkDown() const;
    bool canStartDump() const;
    bool canEndDump() const;
    bool canCollectContainer() const;
    bool canConnectTrailer() const;
    bool canDisconnectTrailer() const;

private:
    void OnObjectCreated() override;
    template <class T>
    engine::Ref<T> Control() const;

    engine::List<engine::Ref<AbstractVehicleDriver>> drivers;
    engine::Ref<CarDriver> carDriver;
};

/// Logs heroes without weapons.
class PlayerLoader final : public engine::Component {
    ENGINE_TYPE(PlayerLoader)
private:
    void OnFirstFrame() override;
};

}
