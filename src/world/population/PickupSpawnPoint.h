#pragma once
#include "world/population/SpawnPoint.h"

namespace App {

/// Where a quest places something to collect.
class PickupSpawnPoint : public SpawnPoint {
    ENGINE_TYPE(PickupSpawnPoint)
public:
    /// Empty places nothing.
    virtual const std::string& PickupID() const = 0;
};

class WeaponPickupSpawnPoint final : public PickupSpawnPoint {
    ENGINE_TYPE(WeaponPickupSpawnPoint)
public:
    const std::string& PickupID() const override { return m_WeaponID; }

private:
    std::string m_WeaponID; ///< of the weapon settings
};

}
