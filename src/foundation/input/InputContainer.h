/*
 * Gives a scene's other components one place from which to reach the input definitions it holds.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/input/InputActionsDefinition.h"

namespace App {

class InputContainer final : public engine::Component {
    ENGINE_TYPE(InputContainer)
public:
    engine::Held<InputActionsDefinition> actions;
};

}
