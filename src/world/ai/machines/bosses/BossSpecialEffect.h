#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Particles;
class Sceneling;
class Trail;
}

namespace App {

/// One particle system or trail of a boss's casting or charge effects.
struct BossSpecialEffect {
    void EnableEffect(bool isOn) const;

    engine::Ref<engine::Sceneling> object;
    engine::Ref<engine::Particles> particles; ///< this or the trail is missing
    engine::Ref<engine::Trail> trail;
};

}
