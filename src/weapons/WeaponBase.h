#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The base of every weapon, in a hand or on a vehicle.
class WeaponBase : public engine::Component { ENGINE_TYPE(WeaponBase) };

}
