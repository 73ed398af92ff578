/*
 * Gives each kind of vehicle a fixed number and names who moves a street vehicle. A new kind takes
 * an unused number, from 20 on.
 */
#pragma once

namespace App {

enum class VehicleType : int32_t {
    Car = 0,
    Bike = 1,
    Helicopter = 2,
    Bicycle = 3,
    Gyroboard = 4,
    Tank = 5,
    Skateboard = 6,
    Mech = 7,
    Airplane = 8,
    Unicycle = 9,
    Glider = 10,
    Mount = 11,
    Train = 12,
    Transformer = 13,
    Animal = 14,
    Trailer = 15,
    Drone = 16,
    Ship = 17,
    Locomotive = 18,
    Wagoon = 19
};

/// Who moves a bicycle, board or unicycle.
enum class StreetVehicleMode : int32_t { EmptyStanding, Free, Player, AI };

}
