#pragma once
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Throws drivers out of vehicles, and names the hero.
struct GameHelper {
    using CanKickDriver =
        std::function<bool(const engine::Ref<VehicleComponents>&, const engine::Ref<StreetVehicleModesHelper>&)>;

    /// The driver's object; nothing when the object is no vehicle, has no driver, or the test refuses.
    static engine::Ref<engine::Sceneling> TryKickOffDriver(const engine::Ref<engine::Sceneling>& targetGO,
                                                           const CanKickDriver& canKickDriverAction = {});
    static engine::Ref<AbstractVehicleDriver> TryKickOffDriver(const engine::Ref<VehicleComponents>& vehicleComponents,
                                                               const engine::List<VehicleType>* restrictions);
    /// Vehicles of the restricted kinds keep their drivers, and so do bicycles and boards that no AI rides. Without a
    /// list everybody goes.
    static bool CanKickDriverExclude(const engine::Ref<VehicleComponents>& vehicleComponents,
                                     const engine::List<VehicleType>* restrictions);

    /// The attacker of scripted deaths; null in scenes without the player.
    static engine::Ref<engine::Sceneling> PlayerObject();
};

}
