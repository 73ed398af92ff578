#include "engine/core/Describe.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace App {

/// On the key cap of a button: the caption makes way for it, and stays centred where there are no keys.
class CaptionBesideKey final : public engine::Component {
    ENGINE_TYPE(CaptionBesideKey)
    void OnObjectEnabled() override { TakeRoom(m_Room); }
    void OnObjectDisabled() override { TakeRoom(-m_Room); }

    void TakeRoom(float width) {
        const auto button = Sceneling()->Parent();
        const auto caption = button ? button->FindChild("label") : nullptr;
        const auto frame = caption ? caption->FindComponent<engine::RectTransform>() : nullptr;
        if (!frame) return; // the screen goes
        frame->SetSizeDelta(frame->SizeDelta() - engine::Vector2{width, 0});
        frame->SetAnchoredPosition(frame->AnchoredPosition() + engine::Vector2{width / 2, 0});
    }

    float m_Room = 60; ///< canvas units
};

}

ENGINE_DESCRIBE(App::CaptionBesideKey) { ENGINE_FIELD(m_Room); }
