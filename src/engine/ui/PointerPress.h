#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Sceneling;

/// What this pointer went down on, until it is released. Hiding the object changes nothing.
Ref<Sceneling> PressedBy(int pointer);

/// Beside `IPointerDown`, on controls that are held and not tapped. A finger that rests where such a control is shown
/// or becomes free belongs to it, as if it had gone down there.
struct IRestingPointer {
    virtual ~IRestingPointer() = default;
    /// With what it went down on before: nothing, this control or another one.
    virtual bool TakesRestingPointer(const Ref<Sceneling>& before) const = 0;
};

}
