#pragma once
#include "engine/core/Ref.h"

namespace App {

class Agent;

/// Where the hero is not seen.
class IHideout {
public:
    virtual ~IHideout() = default;
    virtual bool IsValid(const engine::Ref<Agent>& agent) const = 0;
};

}
