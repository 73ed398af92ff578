/*
 * Lets attackers treat different targets alike: where to aim, whose health suffers and whether it
 * is spawned.
 */
#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

class Health;

/// Anything that can be attacked.
class IAttackableObject {
public:
    virtual ~IAttackableObject() = default;
    virtual engine::Ref<engine::Sceneling> TargetPosition() const = 0; ///< to aim at
    virtual engine::Ref<engine::Sceneling> Sceneling() const = 0;
    // Needs the `App::` because the method's own name hides the class in here.
    virtual engine::Ref<App::Health> Health() const = 0;
    virtual bool IsSpawned() const = 0;
};

}
