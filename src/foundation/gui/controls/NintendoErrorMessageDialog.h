#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace App {

struct OkDialogViewContext;

/// A modal error of the console build. While it is open the game is paused and no input action fires.
class NintendoErrorMessageDialog final : public engine::Component {
    ENGINE_TYPE(NintendoErrorMessageDialog)
public:
    void Show(std::shared_ptr<OkDialogViewContext> context);
    void Close();

private:
    void OnFrame(float) override;
    void OnObjectDestroyed() override;
    void Confirm();

    engine::Ref<engine::Text> m_TextTitle, m_TextMessage;
    engine::Ref<engine::Button> m_ButtonOk;

    std::shared_ptr<OkDialogViewContext> m_Context;
    bool m_IsShow = false;
};

}
