#pragma once
#include "app/gameplay/GameplayObject.h"
#include "vehicles/VehicleType.h"

namespace App {

/// What a character drives one kind of vehicle with.
class AbstractVehicleDriver : public BaseBehaviour { ENGINE_TYPE(AbstractVehicleDriver) };

class StreetVehicleModesHelper final : public BaseBehaviour {
    ENGINE_TYPE(StreetVehicleModesHelper)
public:
    StreetVehicleMode Mode() const { return mode; }
    void SetMode(StreetVehicleMode value) { mode = value; }

private:
    StreetVehicleMode mode = StreetVehicleMode::EmptyStanding;
};

/// The hub of every vehicle, at the root of its template.
class VehicleComponents final : public GameplayObject {
    ENGINE_TYPE(VehicleComponents)
public:
    /// Throws the driver out and returns him; nothing when there is none.
    engine::Ref<AbstractVehicleDriver> KickOffCurrentDriver(bool relocateCharacter, bool relocateForward);

    VehicleType type = VehicleType::Car;
    engine::Ref<StreetVehicleModesHelper> streetVehicleModesHelper;    ///< only on bicycles, boards and unicycles
};

}
