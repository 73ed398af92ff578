/*
 * Declares a dialog with an accept and a close button, whose clicks both end in Answer with a
 * different Result.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace App {

/// Accept or leave it.
class ConfirmDialog final : public engine::Component {
    ENGINE_TYPE(ConfirmDialog)
public:
    enum class Result : int32_t { Cancel = 0, Accept = 1 };
    using Callback = std::function<void(Result)>;

    /// In place of a question that is still open.
    void Show(const std::string& text, Callback callback);
    void SetActive(bool isActive) { Sceneling()->SetActive(isActive); }
    // Hides the dialog without an answer: the stored callback is not called, and both buttons lose
    // their handlers until the next Show.
    void Close();
    void OnButtonAcceptClicked() { Answer(Result::Accept); }
    void OnButtonCloseClicked() { Answer(Result::Cancel); }

private:
    void Answer(Result result);

    engine::Ref<engine::Button> buttonAccept, buttonClose;
    engine::Ref<engine::Text> textDescription;
    Callback resultCallback;
};

}
