#pragma once
#include "engine/scene/Component.h"

namespace App {

class Agent;

/// A hole in the ground that people fall through.
class FallThroughHoleTrigger final : public engine::Component {
    ENGINE_TYPE(FallThroughHoleTrigger)
public:
    void Initialize();
    void Spawn(const engine::Ref<Agent>& owner);
};

}
