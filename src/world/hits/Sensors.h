#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Collider;
}

namespace App {

/// A trigger that stands for no body, such as the reach of somebody's fists: shots, blades and the crosshair pass it.
bool IsSensor(const engine::Ref<engine::Collider>& collider);

}
