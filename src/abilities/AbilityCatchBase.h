#pragma once
#include "abilities/Ability.h"

namespace App {

/// Holds what a catch power has picked up.
class ThrowFightController final : public engine::Component {
    ENGINE_TYPE(ThrowFightController)
public:
    engine::Ref<engine::Sceneling> ObjectInHands() const;
};

/// A power that picks something up and uses it.
class AbilityCatchBase : public Ability {
    ENGINE_TYPE(AbilityCatchBase)
public:
    engine::Ref<App::ThrowFightController> ThrowFightController() const {
        return FindComponent<App::ThrowFightController>();
    }
};

}
