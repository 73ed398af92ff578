#pragma once
#include "vehicles/VehicleComponents.h"

namespace App {

#define APP_DRIVER(kind)                                                                       \
    class kind##Driver final : public AbstractVehicleDriver {                                  \
        ENGINE_TYPE(kind##Driver)                                                              \
    public:                                                                                    \
        App::CharacterMode CharacterMode() const override { return App::CharacterMode::kind; } \
    };
APP_DRIVER(Car)
APP_DRIVER(Bike)
APP_DRIVER(Bicycle)
APP_DRIVER(Gyroboard) APP_DRIVER(Skateboard) APP_DRIVER(Helicopter) APP_DRIVER(Mech) APP_DRIVER(Airplane)
    APP_DRIVER(Unicycle) APP_DRIVER(Glider) APP_DRIVER(Mount) APP_DRIVER(Transformer) APP_DRIVER(Animal)
        APP_DRIVER(Drone) APP_DRIVER(Ship)
#undef APP_DRIVER

            class TankDriver final : public AbstractVehicleDriver {
    ENGINE_TYPE(TankDriver)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Tank; }
    /// Takes the seat, and the tank is his.
    void ActivateDriver();
};

}
