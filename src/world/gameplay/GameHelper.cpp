/*
 * Both ways of throwing a driver out end in KickOff and differ in the test before it: one starts
 * from a scene object and asks a function of the caller, the other starts from the vehicle and
 * asks CanKickDriverExclude. Either returns null when nobody was thrown out.
 */
#include "world/gameplay/GameHelper.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Ref;

/// Who is in a car is set down beside it: limp inside the closed body, he could neither be thrown nor get up.
static Ref<AbstractVehicleDriver> KickOff(VehicleComponents& vehicle) {
    return vehicle.KickOffCurrentDriver(vehicle.type == VehicleType::Car, false);
}

Ref<engine::Sceneling> GameHelper::TryKickOffDriver(const Ref<engine::Sceneling>& targetGO,
                                                    const CanKickDriver& canKickDriverAction) {
    const Ref<VehicleComponents> vehicle = targetGO->FindComponent<VehicleComponents>();
    // The caller's function sees only real vehicles, but the modes helper it receives may be null.
    // An empty function refuses nobody.
    if (!vehicle || (canKickDriverAction && !canKickDriverAction(vehicle, vehicle->streetVehicleModesHelper)))
        return {};
    const Ref<AbstractVehicleDriver> driver = KickOff(*vehicle);
    return driver ? driver->Sceneling() : Ref<engine::Sceneling>();
}

Ref<AbstractVehicleDriver> GameHelper::TryKickOffDriver(const Ref<VehicleComponents>& vehicleComponents,
                                                        const engine::List<VehicleType>* restrictions) {
    if (!vehicleComponents || !CanKickDriverExclude(vehicleComponents, restrictions)) return {};
    return KickOff(*vehicleComponents);
}

bool GameHelper::CanKickDriverExclude(const Ref<VehicleComponents>& vehicleComponents,
                                      const engine::List<VehicleType>* restrictions) {
    if (!restrictions) return true;
    const Ref<StreetVehicleModesHelper>& modes = vehicleComponents->streetVehicleModesHelper;
    // Both halves must hold. With a list of just Car, a car is refused in any mode, while another
    // vehicle passes if it has no modes helper or its mode is AI.
    return !restrictions->Contains(vehicleComponents->type) && (!modes || modes->Mode() == StreetVehicleMode::AI);
}

Ref<engine::Sceneling> GameHelper::PlayerObject() {
    const auto director = ServiceLocator::Get<GameplayDirector>();
    const auto player = director ? director->Player() : nullptr;
    return player ? player->Sceneling() : nullptr;
}

}
