#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The named actions that controllers poll.
class InputActions final : public engine::Object {};

class InputActionsProvider final : public engine::Component {
    ENGINE_TYPE(InputActionsProvider)
public:
    engine::Ref<InputActions> Get() { return &m_Actions; }

private:
    InputActions m_Actions;
};

}
