/*
 * Keeps a UI element at a fixed aspect ratio inside its grandparent's rectangle. The references
 * are looked up once at creation; after that, both the rectangle-changed callback and every late
 * frame run the same update, which returns early when there is nothing to do.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace App {

/// Sizes its element to the largest 8:3 box that fits into its grandparent.
class MatchParentControl final : public engine::Component, public engine::IRectChanged {
    ENGINE_TYPE(MatchParentControl)
public:
    void OnRectChanged() override { UpdateLayout(); }

private:
    static constexpr float Aspect = 2.6666667f;

    void OnObjectCreated() override {
        m_RectFrame = FindComponent<engine::RectTransform>();
        m_LayoutElement = FindComponent<engine::LayoutElement>();
        // Without a parent this stays empty, and UpdateLayout then does nothing.
        if (m_RectFrame && m_RectFrame->Parent()) m_ParentRectFrame = m_RectFrame->Parent()->Parent();
    }
    void OnLateFrame(float) override { UpdateLayout(); } // ahead of each frame's layout pass

    void UpdateLayout() {
        if (!m_RectFrame || !m_ParentRectFrame) return;
        const engine::Vector2 room = m_ParentRectFrame->Size();
        if (room.x <= 0 || room.y <= 0) return;
        // The tighter side decides: a room of 1600 by 900 gives a height of 600 and a width of
        // 1600, while 2400 by 600 is limited by its height and also gives 1600 by 600.
        const float height = std::min(room.y, room.x / Aspect);
        const engine::Vector2 size{height * Aspect, height};
        // Differences below 0.1 count as equal, so a settled element is not written again each
        // frame.
        if (std::abs(m_RectFrame->Width() - size.x) < 0.1f && std::abs(m_RectFrame->Height() - size.y) < 0.1f) return;
        if (m_LayoutElement) {
            m_LayoutElement->SetPreferred(size);
            m_LayoutElement->SetFlexible({0, 0});
        }
        m_RectFrame->SetAnchors({0, 0.5f}, {0, 0.5f});
        m_RectFrame->SetPivot({0, 0.5f});
        m_RectFrame->SetSize(size);
        m_RectFrame->SetAnchoredPosition({0, -0.5f * height});
    }

    engine::Ref<engine::RectTransform> m_RectFrame, m_ParentRectFrame;
    engine::Ref<engine::LayoutElement> m_LayoutElement; ///< may be missing
};

}

ENGINE_DESCRIBE(App::MatchParentControl) {}
