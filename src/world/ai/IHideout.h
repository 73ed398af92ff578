#pragma once
#include "engine/core/Ref.h"

namespace App {

class Agent;

/// Hides the hero from others.
class IHideout {
public:
    virtual ~IHideout() = default;
    virtual bool IsValid(const engine::Ref<Agent>& agent) const = 0;
};

}
