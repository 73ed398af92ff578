/*
 * Generates one driver class for each listed vehicle kind from a single macro. A generated class
 * reports just its vehicle type and character mode, while the animator states and the vehicle
 * parameter come from the shared base.
 */
#pragma once
#include "vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

/// Stands in for the drivers of the kinds that cannot be ridden yet.
class UnbuiltDriver : public AbstractVehicleDriver {
    ENGINE_TYPE(UnbuiltDriver)
protected:
    const AnimatorState* GetSittingState() const override;
    const AnimatorState* GetThrowOutDriverState() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
};

// Stays defined after this header, unlike APP_DRIVER, because Unbuilt.cpp expands the same list to
// describe the classes. A kind added here gets both its class and its description.
#define APP_OTHER_DRIVERS(X) \
    X(Bike)                  \
    X(Bicycle)               \
    X(Gyroboard)             \
    X(Skateboard)            \
    X(Unicycle)              \
    X(Ship)

// X(Ship) yields ShipDriver, VehicleType::Ship and CharacterMode::Ship, so a listed kind must
// exist under the same name in both enums.
#define APP_DRIVER(kind)                                                                                \
    class kind##Driver final : public UnbuiltDriver {                                                   \
        ENGINE_TYPE(kind##Driver)                                                                       \
        VehicleType GetVehicleType() const override { return VehicleType::kind; }                       \
        App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::kind; } \
    };
APP_OTHER_DRIVERS(APP_DRIVER)
#undef APP_DRIVER

}
