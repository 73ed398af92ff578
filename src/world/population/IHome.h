#pragma once
#include "engine/core/Ref.h"

namespace App {

class SpawnPoint;

/// Where the hero lives.
class IHome {
public:
    virtual ~IHome() = default;
    /// Nothing while he owns no house.
    virtual engine::Ref<SpawnPoint> GetActiveSpawnPoint() const = 0;
};

}
