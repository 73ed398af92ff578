#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Sceneling;

/// What this pointer went down on, until it is released. Hiding the object changes nothing.
Ref<Sceneling> PressedBy(int pointer);

}
