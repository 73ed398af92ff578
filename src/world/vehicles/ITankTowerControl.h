/*
 * Lets other code set and read the state of a turret without knowing the class that turns it.
 */
#pragma once

namespace App {

enum class TankTowerState : int32_t { Stay = 0, Home = 1, PlayerControl = 2, Target = 3 };

/// A turret on a vehicle.
class ITankTowerControl {
public:
    virtual ~ITankTowerControl() = default;
    virtual void SetState(TankTowerState state) = 0;
    virtual TankTowerState CurrentTankTowerState() const = 0;
};

}
