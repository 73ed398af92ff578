#pragma once
#include "engine/scene/Component.h"

namespace App {

/// While a gamepad is in use, the button beside it is where the selection begins.
class FirstSelectedButton final : public engine::Component {
    ENGINE_TYPE(FirstSelectedButton)
public:
    void Refresh();

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

}
