#pragma once
#include "app/BaseBehaviour.h"
#include "vehicles/VehicleType.h"

namespace App {

/// Switches who moves a bicycle, board or unicycle.
class StreetVehicleModesHelper final : public BaseBehaviour {
    ENGINE_TYPE(StreetVehicleModesHelper)
public:
    StreetVehicleMode Mode() const { return mode; }
    void SetMode(StreetVehicleMode value) { mode = value; }
    void SetEmptyStanding();
    void SetPlayerState();
    /// Nobody controls it: it rolls and falls freely.
    void SetFreeState();

    engine::Ref<engine::Sceneling> playerStateColliders; ///< active while the player rides it

private:
    StreetVehicleMode mode = StreetVehicleMode::EmptyStanding;
};

}
