#include "foundation/gui/controls/PopupQueue.h"
#include "engine/ui/PanelAnimator.h"

namespace App {

bool PopupQueue::Show(const Popup& popup, std::function<void()> shown) {
    if (currentDialog) {
        dialogsBuffer.Add(popup);
        return false;
    }
    currentDialog = popup;
    popup->Sceneling()->SetActive(true);
    popup->Play(engine::PanelAnimation::Intro, std::move(shown));
    return true;
}

void PopupQueue::Close(engine::Ref<engine::Component> owner, Popup popup, std::function<void()> closed) {
    m_IsClosing = true;
    popup->Play(engine::PanelAnimation::Outro, [this, owner, popup, closed = std::move(closed)] {
        if (!owner) return;
        currentDialog = {};
        m_IsClosing = false;
        popup->Sceneling()->SetActive(false);
        if (closed) closed();
    });
}

PopupQueue::Popup PopupQueue::TakeNext() {
    if (currentDialog || dialogsBuffer.IsEmpty()) return {};
    const Popup next = dialogsBuffer.First();
    dialogsBuffer.RemoveAt(0);
    return next;
}

void PopupQueue::Reset() {
    m_IsClosing = false;
    if (const Popup popup = std::exchange(currentDialog, {})) popup->Sceneling()->SetActive(false);
}

}
