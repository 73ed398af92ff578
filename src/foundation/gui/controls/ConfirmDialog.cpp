/*
 * Asks one question at a time and passes the answer to the callback given with it. Show wires both
 * buttons and opens the dialog; a click goes through Answer, which closes it before telling the
 * caller.
 */
#include "foundation/gui/controls/ConfirmDialog.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::ConfirmDialog) {
    ENGINE_FIELD(buttonAccept);
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(textDescription);
}

namespace App {

void ConfirmDialog::Show(const std::string& text, Callback callback) {
    textDescription->SetText(text);
    resultCallback = std::move(callback);
    buttonAccept->Clicked().Clear();
    buttonClose->Clicked().Clear();
    buttonAccept->Clicked().Add(this, &ConfirmDialog::OnButtonAcceptClicked);
    buttonClose->Clicked().Add(this, &ConfirmDialog::OnButtonCloseClicked);
    SetActive(true);
}

void ConfirmDialog::Answer(Result result) {
    // Moved to a local first, because a Show made from within the callback assigns resultCallback
    // anew while this one is still running.
    const Callback tell = std::move(resultCallback);
    Close(); // first: the answer may lead to the next question
    tell(result);
}

void ConfirmDialog::Close() {
    buttonAccept->Clicked().Clear();
    buttonClose->Clicked().Clear();
    SetActive(false);
}

}
