#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class FragmentablePart;

/// Lets one character at a time use a door.
class DoorReservator final : public VehicleComponent {
    ENGINE_TYPE(DoorReservator)
public:
    /// False when anybody holds the door, this character included.
    bool Reserve(const engine::Ref<engine::Sceneling>& character);
    /// False unless this character is the holder.
    bool ReleaseReservation(const engine::Ref<engine::Sceneling>& character);
    const engine::Ref<engine::Sceneling>& Reservator() const { return reservator; }
    bool Reserved() const { return bool(reservator); }

private:
    void OnDespawn() override { reservator = {}; }

    engine::Ref<engine::Sceneling> reservator;
};

/// On a door-handle trigger: names what belongs to that handle. Each reference may be empty.
class VehicleDoorHandle final : public engine::Component {
    ENGINE_TYPE(VehicleDoorHandle)
public:
    engine::Ref<engine::Sceneling> Handle, Door, SitPoint;
    engine::Ref<FragmentablePart> DoorGlass;
    engine::Ref<App::DoorReservator> DoorReservator;
};

}
