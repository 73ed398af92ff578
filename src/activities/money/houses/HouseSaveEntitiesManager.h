/*
 * Declares one stateless class whose single method is inline.
 */
#pragma once
#include "engine/core/NotBuiltYet.h"

namespace App {

/// The player's houses.
class HouseSaveEntitiesManager {
public:
    int GetOwnedCount() const { return engine::NotBuiltYet(); }
};

}
