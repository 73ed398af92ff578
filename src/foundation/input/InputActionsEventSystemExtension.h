#pragma once
#include "engine/scene/Component.h"

namespace App {

class InputActions;
class MvcApp;
class NintendoErrorMessageDialog;

/// Lets the buttons yes and no press the selected element of the screen and leave it. Stands on the scene's interface.
class InputActionsEventSystemExtension final : public engine::Component {
    ENGINE_TYPE(InputActionsEventSystemExtension)
private:
    void OnObjectCreated() override;
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
    void Listen();
    void YesPressed();
    void NoPressed();
    bool IsListening() const;

    engine::Ref<InputActions> m_inputActions;
    engine::Ref<MvcApp> m_mvcApp;
    engine::Ref<NintendoErrorMessageDialog> m_nintendoErrorDialog; ///< may be missing
};

}
