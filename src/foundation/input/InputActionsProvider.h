#pragma once
#include "foundation/input/InputActions.h"
#include "foundation/input/InputService.h"

namespace App {

/// Makes a scene's set of actions and builds it for the active mode.
class AbstractInputActionsProvider : public InputService {
    ENGINE_TYPE(AbstractInputActionsProvider)
protected:
    static void InitActions(IInputActionsInitialization& actions);
};

class InputActionsProvider final : public AbstractInputActionsProvider {
    ENGINE_TYPE(InputActionsProvider)
public:
    engine::Ref<InputActions> Get() {
        Init();
        return &m_actions;
    }

private:
    void OnInit() override { InitActions(m_actions); }

    InputActions m_actions;
};

}
