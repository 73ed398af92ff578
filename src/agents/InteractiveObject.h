#pragma once
#include "engine/scene/Component.h"

namespace App {

/// A world object the player can interact with.
class InteractiveObject : public engine::Component { ENGINE_TYPE(InteractiveObject) };

}
