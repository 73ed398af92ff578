#pragma once
#include "foundation/app/WhoIs.h"

namespace App {

/// Tests whether the player sits in a vehicle, given its root object or what a query resolved.
struct VehiclePlayerHelper {
    using Object = const engine::Ref<engine::Sceneling>&;

    static bool IsPlayerInVehicle(Object object);
    static bool IsPlayerInVehicle(const WhoIsResult& result);
    static bool IsPlayerInStreetVehicle(Object object);
    static bool IsPlayerInSkateboard(const WhoIsResult& result);
    static bool IsPlayerInBicycle(const WhoIsResult& result);
    static bool IsPlayerInGyroboard(const WhoIsResult& result);
    static bool IsPlayerInUnicycle(const WhoIsResult& result);
    static bool IsPlayerInStreetVehicles(const WhoIsResult& result);
    static bool IsPlayerInAnyVehicles(const WhoIsResult& result);
    static bool IsPlayerInAnyVehicles(Object object);
    /// Animals, mechs, tanks and transformers.
    static bool IsPlayerInCombatVehicle(Object object);
    static bool IsPlayerInCombatVehicle(const WhoIsResult& result);
    /// True for any ship, whoever sits in it.
    static bool IsPlayerInShipVehicle(Object object);
};

}
