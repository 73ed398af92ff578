#pragma once
#include "engine/scene/Component.h"

namespace App {

/// What a power looks like on its target.
class AbilityEffect : public engine::Component {
    ENGINE_TYPE(AbilityEffect)
public:
    using Deactivated = std::function<void(const engine::Ref<AbilityEffect>&)>;

    void Activate(const engine::Ref<engine::Sceneling>& owner, const engine::Ref<engine::Sceneling>& target, const Deactivated& deactivatedCallback);
};

}
