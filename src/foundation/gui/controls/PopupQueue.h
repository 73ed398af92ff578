#pragma once
#include "engine/scene/Component.h"

namespace engine {
class PanelAnimator;
}

namespace App {

/// Animated popups of which one is on screen while the others wait, first in, first out. A member of a popup manager.
class PopupQueue {
public:
    using Popup = engine::Ref<engine::PanelAnimator>;

    /// Activates the popup and plays its intro, then calls `shown`. False when it has to wait instead.
    bool Show(const Popup& popup, std::function<void()> shown = {});
    /// Plays the outro, deactivates the popup and calls `closed`, unless `owner` is gone by then.
    void Close(engine::Ref<engine::Component> owner, Popup popup, std::function<void()> closed);
    /// The popup whose turn it is; null while one is on screen or none waits.
    Popup TakeNext();
    /// Hides the current popup at once; the others stay queued.
    void Reset();

    /// On screen, also while it closes.
    const Popup& Current() const { return currentDialog; }
    /// On screen and not closing.
    Popup Open() const { return m_IsClosing ? Popup() : currentDialog; }

private:
    engine::List<Popup> dialogsBuffer;
    Popup currentDialog;
    bool m_IsClosing = false;
};

}
