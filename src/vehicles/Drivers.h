#pragma once
#include "vehicles/VehicleComponents.h"

namespace App {

class CarDriver final : public AbstractVehicleDriver { ENGINE_TYPE(CarDriver) };
class BikeDriver final : public AbstractVehicleDriver { ENGINE_TYPE(BikeDriver) };
class BicycleDriver final : public AbstractVehicleDriver { ENGINE_TYPE(BicycleDriver) };
class GyroboardDriver final : public AbstractVehicleDriver { ENGINE_TYPE(GyroboardDriver) };
class SkateboardDriver final : public AbstractVehicleDriver { ENGINE_TYPE(SkateboardDriver) };
class MechDriver final : public AbstractVehicleDriver { ENGINE_TYPE(MechDriver) };
class UnicycleDriver final : public AbstractVehicleDriver { ENGINE_TYPE(UnicycleDriver) };
class GliderDriver final : public AbstractVehicleDriver { ENGINE_TYPE(GliderDriver) };
class MountDriver final : public AbstractVehicleDriver { ENGINE_TYPE(MountDriver) };
class AnimalDriver final : public AbstractVehicleDriver { ENGINE_TYPE(AnimalDriver) };
class ShipDriver final : public AbstractVehicleDriver { ENGINE_TYPE(ShipDriver) };

class AirplaneDriver final : public AbstractVehicleDriver { ENGINE_TYPE(AirplaneDriver) };

class TankDriver final : public AbstractVehicleDriver {
    ENGINE_TYPE(TankDriver)
public:
    /// Takes the seat, and the tank is his.
    void ActivateDriver();
};

}
