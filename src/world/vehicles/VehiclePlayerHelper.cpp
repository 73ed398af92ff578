/*
 * Answers who sits in a vehicle from two sources: the driver's tag for ordinary vehicles, and the
 * current mode for street vehicles such as skateboards and bicycles. The overloads for query
 * results check the kind of entity first and then pass its object to the overloads for objects.
 * Nothing is stored between calls.
 */
#include "world/vehicles/VehiclePlayerHelper.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

bool VehiclePlayerHelper::IsPlayerInVehicle(Object object) {
    const auto vehicle = object->FindComponent<VehicleComponents>();
    // An object without vehicle components or a vehicle without a driver gives false. The object
    // itself must not be null.
    return vehicle && vehicle->driver && vehicle->driver->Tag() == Tags::Player;
}

bool VehiclePlayerHelper::IsPlayerInVehicle(const WhoIsResult& result) {
    // The kind is compared first, so the object is not searched when the query resolved something
    // else.
    return result.Compare(WhoIs::Entities().Vehicle) && IsPlayerInVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInStreetVehicle(Object object) {
    const auto modes = object->FindComponent<StreetVehicleModesHelper>();
    return modes && modes->Mode() == StreetVehicleMode::Player;
}

bool VehiclePlayerHelper::IsPlayerInSkateboard(const WhoIsResult& result) {
    return result.Compare(WhoIs::Entities().Skateboard) && IsPlayerInStreetVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInBicycle(const WhoIsResult& result) {
    return result.Compare(WhoIs::Entities().Bicycle) && IsPlayerInStreetVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInGyroboard(const WhoIsResult& result) {
    return result.Compare(WhoIs::Entities().Gyroboard) && IsPlayerInStreetVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInUnicycle(const WhoIsResult& result) {
    return result.Compare(WhoIs::Entities().Unicycle) && IsPlayerInStreetVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInStreetVehicles(const WhoIsResult& result) {
    return IsPlayerInSkateboard(result) || IsPlayerInBicycle(result) || IsPlayerInGyroboard(result) ||
           IsPlayerInUnicycle(result);
}

bool VehiclePlayerHelper::IsPlayerInAnyVehicles(const WhoIsResult& result) {
    return IsPlayerInVehicle(result) || IsPlayerInStreetVehicles(result);
}

bool VehiclePlayerHelper::IsPlayerInAnyVehicles(Object object) {
    // Null gives false here; the two tests behind it dereference the object at once.
    return object && (IsPlayerInVehicle(object) || IsPlayerInStreetVehicle(object));
}

bool VehiclePlayerHelper::IsPlayerInCombatVehicle(Object object) {
    static constexpr std::array m_CombatVehicles{VehicleType::Animal, VehicleType::Mech, VehicleType::Tank,
                                                 VehicleType::Transformer};
    // The order matters: the first test proves that the components exist, which the second
    // dereferences unchecked. Each type is listed once, so the count is 0 or 1 and serves as a
    // bool.
    return IsPlayerInVehicle(object) &&
           std::ranges::count(m_CombatVehicles, object->FindComponent<VehicleComponents>()->type);
}

bool VehiclePlayerHelper::IsPlayerInCombatVehicle(const WhoIsResult& result) {
    return result.Compare(WhoIs::Entities().Vehicle) && IsPlayerInCombatVehicle(result.sceneling);
}

bool VehiclePlayerHelper::IsPlayerInShipVehicle(Object object) {
    const auto vehicle = object->FindComponent<VehicleComponents>();
    return vehicle && vehicle->type == VehicleType::Ship;
}

}
