/*
 * Gives the game one place that holds its named input actions: a component in the scene refers to
 * an asset, and the asset lists the actions by name.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace App {

struct InputActionDefinition {
    ENGINE_RECORD(InputActionDefinition)
    std::string actionName;
};

/// Every named action, and what triggers it.
class InputActionsDefinition final : public engine::Asset {
    ENGINE_TYPE(InputActionsDefinition)
public:
    engine::List<InputActionDefinition> actions;
};

// Code elsewhere reaches the definitions through this component's reference, so that must be set
// before the first mode looks itself up.
class InputContainer final : public engine::Component {
    ENGINE_TYPE(InputContainer)
public:
    engine::Held<InputActionsDefinition> actions;
};

}
