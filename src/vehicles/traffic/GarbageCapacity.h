#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The fill indicator of the garbage truck.
class GarbageCapacity final : public engine::Component {
    ENGINE_TYPE(GarbageCapacity)
public:
    static engine::Ref<GarbageCapacity> Instance();
    void Activate();
    void Deactivate();
    float Progress() const; ///< 0..1
};

}
