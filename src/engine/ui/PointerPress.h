#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Sceneling;
struct PointerEvent;

/// What this pointer went down on, until it is released. Hiding the object changes nothing.
Ref<Sceneling> PressedBy(int pointer);
/// The finger or left mouse button that went down on this object and has not been released since, or null.
const PointerEvent* PressOn(const Sceneling* object);

}
