#pragma once
#include "engine/core/Name.h"
#include "engine/core/Payload.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class Button;
}

namespace App {

/// Sends a message to the game when it is clicked.
class AbstractMessageButton : public engine::Component, public engine::IPointerClick, public engine::ISubmit {
    ENGINE_TYPE(AbstractMessageButton)
public:
    /// Nothing happens while the button beside it cannot be used.
    void Click();
    void OnPointerClick(const engine::PointerEvent&) override { Click(); }
    void OnSubmit(const engine::SelectionEvent&) override { Click(); }

protected:
    void OnObjectCreated() override;
    virtual engine::Name GetMessageId() const = 0;
    virtual engine::Payload GetParam() const { return {}; }
    virtual void OnPointerClick_Internal();

    engine::Ref<engine::Button> m_Button; ///< may be missing
};

}
